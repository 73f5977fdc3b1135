-- IDPROJ entier, IDRAP entier -> idsdest, nb
SELECT idsdest, count(*) AS nb FROM "prj[*IDPROJ*]".res_notoanapd WHERE idr = [*IDRAP*] GROUP BY idsdest
