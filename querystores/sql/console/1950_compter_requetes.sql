-- -> nb
SELECT count(*) AS nb FROM commun.logreq
