-- IDPROJET entier, IDRAPPORT entier, AUTO booleen
-- Whoever starts it again by hand takes it as it is; by itself it goes on counting.
UPDATE commun.tache
SET etape = 'FAVOR', derniererr = NULL, sansreseau = false, nberr = CASE WHEN [*AUTO*] THEN nberr ELSE 0 END,
    arret = CASE WHEN [*AUTO*] THEN arret END, recolte = [*AUTO*] AND recolte
WHERE idpr = [*IDPROJET*] AND idr = [*IDRAPPORT*] AND etape IN ('IN', 'ST')
