-- TYPES textes -> idpr, idpro, idr, type, etape
SELECT idpr, idpro, idr, type, etape FROM commun.tache
WHERE type = ANY ([*TYPES*]) AND idr > 0 AND pause = 'N' AND (etape NOT IN ('AT', 'IN', 'ST') OR (etape = 'IN' AND sansreseau))
ORDER BY dcrea
