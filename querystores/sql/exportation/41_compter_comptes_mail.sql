-- -> nombre
SELECT count(*) AS nombre FROM commun.comptemail WHERE hote <> ''
