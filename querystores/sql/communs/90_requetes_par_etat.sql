-- IDPROJET entier, IDRAPPORT entier -> etat, nb
SELECT etat::text, count(*) AS nb FROM "prj[*IDPROJET*]".reqlisting WHERE idr = [*IDRAPPORT*] GROUP BY 1 ORDER BY 1
