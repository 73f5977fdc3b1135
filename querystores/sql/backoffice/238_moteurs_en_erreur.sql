-- IDPROJET entier, IDRAPPORT entier -> nom, nb, idor
SELECT L.nom, count(*) AS nb, R.idor
FROM "prj[*IDPROJET*]".reqlisting R LEFT JOIN commun.orlisting L ON L.id = R.idor
WHERE R.idr = [*IDRAPPORT*] AND R.etat = 'ER' GROUP BY L.nom, R.idor ORDER BY L.nom, R.idor
