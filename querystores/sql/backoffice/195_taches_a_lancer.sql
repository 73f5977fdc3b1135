-- -> idpr, idpro, type, auto, envoismail
SELECT idpr, idpro, type, auto, envoismail FROM commun.tache WHERE etape = 'AT' AND pause = 'N' ORDER BY dcrea, idpr, idpro
