-- IDPROJET entier, IDRAPPORT entier, AUTO booleen
-- By itself it goes on counting its incidents.
UPDATE commun.tache
SET etape = 'FAVOR', derniererr = NULL, sansreseau = false, nberr = CASE WHEN [*AUTO*] THEN nberr ELSE 0 END
WHERE idpr = [*IDPROJET*] AND idr = [*IDRAPPORT*] AND etape IN ('IN', 'ST')
