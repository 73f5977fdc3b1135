-- IDPROJET entier, IDRAPPORT entier -> etat, idor, nb
SELECT etat::text, idor, count(*) AS nb FROM "prj[*IDPROJET*]".reqlisting
WHERE idr = [*IDRAPPORT*] AND etat IN ('AT', 'EC', 'ER') GROUP BY etat, idor ORDER BY idor
