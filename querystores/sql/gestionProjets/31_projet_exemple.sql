-- -> id
SELECT id FROM commun.projet WHERE id = -10
