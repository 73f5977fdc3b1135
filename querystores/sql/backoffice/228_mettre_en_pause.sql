-- IDPROJET entier, IDPROFIL entier, IDRAPPORT entier
UPDATE commun.tache SET pause = 'O'
WHERE idpr = [*IDPROJET*] AND idpro = [*IDPROFIL*] AND idr = [*IDRAPPORT*] AND pause = 'N'
