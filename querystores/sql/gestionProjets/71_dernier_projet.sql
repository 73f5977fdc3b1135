-- -> id
SELECT id FROM commun.projet WHERE id > 0 ORDER BY id DESC LIMIT 1
