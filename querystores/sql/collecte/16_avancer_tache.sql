-- IDPROJET entier, IDRAPPORT entier, ETAPE texte, AVANT textes
-- From one of the steps AVANT; without any, from whichever step the collecting stands at.
UPDATE commun.tache SET etape = [*ETAPE*], sansreseau = false
WHERE idpr = [*IDPROJET*] AND idr = [*IDRAPPORT*] AND pause = 'N'
  AND (etape = ANY ([*AVANT*]) OR (cardinality([*AVANT*]) = 0 AND etape NOT IN ('AT', 'IN', 'ST', 'FI')))
