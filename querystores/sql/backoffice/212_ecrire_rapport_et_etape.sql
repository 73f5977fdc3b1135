-- IDPROJET entier, IDPROFIL entier, IDRAPPORT entier, ETAPE texte
UPDATE commun.tache SET idr = [*IDRAPPORT*], etape = [*ETAPE*]
WHERE idpr = [*IDPROJET*] AND idpro = [*IDPROFIL*] AND etape = 'AT' AND pause = 'N'
