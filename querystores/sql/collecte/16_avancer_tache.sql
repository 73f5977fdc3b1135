-- IDPROJET entier, IDRAPPORT entier, ETAPE texte, AVANT textes
UPDATE commun.tache SET etape = [*ETAPE*]
WHERE idpr = [*IDPROJET*] AND idr = [*IDRAPPORT*] AND etape = ANY ([*AVANT*]) AND pause = 'N'
