-- IDPROJET entier, IDPROFIL entier, IDRAPPORT entier
UPDATE commun.tache SET pause = 'N'
WHERE idpr = [*IDPROJET*] AND idpro = [*IDPROFIL*] AND idr = [*IDRAPPORT*]
