-- IDPROJET entier, IDPROFIL entier
-- Its incident is long over, so that the next look tries it again.
UPDATE commun.tache SET etape = 'IN', derniererr = '2000-01-01'
WHERE idpr = [*IDPROJET*] AND idpro = [*IDPROFIL*] AND etape = 'ST' AND pause = 'N'
