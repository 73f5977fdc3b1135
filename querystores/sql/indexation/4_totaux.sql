-- IDPROJ entier, RAPPORTS entiers -> idurl, idrapport, nb
SELECT idurl, idrapport, count(DISTINCT urldet) AS nb FROM "prj[*IDPROJ*]".res_pres
WHERE idrapport = ANY ([*RAPPORTS*]) GROUP BY idurl, idrapport
