-- -> idpr, idpro, idr, type, etape
SELECT idpr, idpro, idr, type, etape FROM commun.tache
WHERE type IN ('PO', 'AC', 'IN') AND idr > 0 AND pause = 'N' AND etape IN ('FAVOR', 'OR', 'FI') ORDER BY dcrea
