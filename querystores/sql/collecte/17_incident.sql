-- IDPROJET entier, IDRAPPORT entier, NOW date, UTC date, RAISON texte, SANSRESEAU booleen -> etape
-- A wait for the network doesn't count among the failures.
UPDATE commun.tache
SET etape = CASE WHEN nberr >= 5 AND NOT [*SANSRESEAU*] THEN 'ST' ELSE 'IN' END,
    nberr = nberr + CASE WHEN [*SANSRESEAU*] THEN 0 ELSE 1 END,
    sansreseau = [*SANSRESEAU*], derniererr = [*NOW*], raison = [*RAISON*],
    arret = CASE WHEN recolte OR arret IS NULL THEN [*UTC*] ELSE arret END, recolte = false
WHERE idpr = [*IDPROJET*] AND idr = [*IDRAPPORT*] AND etape NOT IN ('AT', 'IN', 'ST', 'FI') AND pause = 'N'
RETURNING etape
