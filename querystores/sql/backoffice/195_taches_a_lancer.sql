-- -> idpr, idpro, type
SELECT idpr, idpro, type FROM commun.tache WHERE etape = 'AT' AND pause = 'N' ORDER BY dcrea, idpr, idpro
