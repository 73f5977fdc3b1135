-- IDPROJ entier, IDPROF entier, CONDRAP brut {3,4}, CONDMC brut {AND idmc in (1,2)}, CONDOR brut {AND idor=53}, POSD entier, POSF entier -> idurl, idrapport, nb
SELECT idurl, idrapport, count(*) AS nb FROM "prj[*IDPROJ*]".res_pos
WHERE idrapport IN ([*CONDRAP*]) AND "position" >= [*POSD*] AND "position" < [*POSF*] [*CONDMC*] [*CONDOR*]
GROUP BY 1, 2 ORDER BY 1, 2
