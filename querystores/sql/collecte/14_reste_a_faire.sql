-- IDPROJET entier, IDRAPPORT entier -> etat, idor, nb, nom
SELECT R.etat::text, R.idor, count(*) AS nb, O.nom FROM "prj[*IDPROJET*]".reqlisting R
LEFT JOIN commun.orlisting O ON O.id = R.idor
WHERE R.idr = [*IDRAPPORT*] AND R.etat IN ('AT', 'EC', 'ER') GROUP BY R.etat, R.idor, O.nom ORDER BY R.idor
