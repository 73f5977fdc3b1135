-- -> idpr, idpro, idr
SELECT idpr, idpro, idr FROM commun.tache
WHERE type IN ('PO', 'AC', 'IN') AND idr > 0 AND pause = 'N' AND etape IN ('IN', 'ST')
