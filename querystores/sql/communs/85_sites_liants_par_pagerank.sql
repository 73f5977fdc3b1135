-- IDPROJET entier, IDRAPPORT entier -> pr, nb
SELECT pr, count(*) AS nb FROM "prj[*IDPROJET*]".res_notoprsite WHERE idr = [*IDRAPPORT*] GROUP BY 1 ORDER BY 1
