-- -> mcD, occ
SELECT mc AS mcD, occ FROM commun.mc_corpus
