-- -> fait, total
SELECT fait, total FROM commun.tache WHERE idpr = -1 AND idpro = -1
