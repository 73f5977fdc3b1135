-- -> id, nomD
SELECT id, commun.clair(nom, [*CLE*]) AS nomD FROM commun.projet ORDER BY id
