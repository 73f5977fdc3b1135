-- IDPROJET entier, IDRAPPORT entier -> et, nb
SELECT et::text, count(*) AS nb FROM "prj[*IDPROJET*]".res_notoanap WHERE idr = [*IDRAPPORT*] GROUP BY 1 ORDER BY 1
