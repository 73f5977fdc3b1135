-- -> nb
SELECT coalesce(sum(nbvjx), 0) AS nb FROM commun.tache
