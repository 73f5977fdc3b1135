-- -> id
SELECT id FROM commun.projet WHERE etat = 0 ORDER BY id
