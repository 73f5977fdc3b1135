-- IDPROJ entier, RAPPORTS entiers -> idrapport, idurl, totalsites, totalliens, totallinkjuice, nouveausite
SELECT idrapport, idurl, totalsites, totalliens, totallinkjuice, nouveausite
FROM "prj[*IDPROJ*]".cache_syntbl WHERE idrapport = ANY ([*RAPPORTS*])
