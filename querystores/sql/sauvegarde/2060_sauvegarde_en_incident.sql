-- -> idpro
SELECT idpro FROM commun.tache WHERE idpr = -1 AND type = 'SVA' AND etape IN ('IN', 'ST')
