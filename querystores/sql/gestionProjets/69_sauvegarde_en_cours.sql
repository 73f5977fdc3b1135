-- -> idpro
SELECT idpro FROM commun.tache WHERE idpr = -1 AND type IN ('SVA', 'SVM', 'RST')
