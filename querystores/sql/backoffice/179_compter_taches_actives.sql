-- -> nb
SELECT count(*) AS nb FROM commun.tache WHERE pause = 'N' AND etape NOT IN ('AT', 'IN', 'ST')
