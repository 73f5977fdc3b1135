-- IDPROJET entier, IDPROFIL entier, IDRAPPORT entier, PAUSE texte
UPDATE commun.tache SET pause = [*PAUSE*]
WHERE idpr = [*IDPROJET*] AND idpro = [*IDPROFIL*] AND idr = [*IDRAPPORT*] AND pause = 'N'
