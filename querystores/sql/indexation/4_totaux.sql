-- IDPROJ entier, RAPPORTS entiers -> idurl, idrapport, nb
SELECT L.idurl, L.idrapport, count(DISTINCT replace(P.url, 'https://', 'http://') COLLATE "C") AS nb
FROM "prj[*IDPROJ*]".res_pres L JOIN "prj[*IDPROJ*]".src_pres P ON P.id = L.urldet
WHERE L.idrapport = ANY ([*RAPPORTS*]) GROUP BY 1, 2
