--  -> idpro, etape, derniererr
SELECT idpro, etape, derniererr FROM commun.tache WHERE idpr = -1
