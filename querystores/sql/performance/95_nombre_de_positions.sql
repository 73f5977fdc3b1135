-- IDPROJ entier, IDPROF entier, CONDRAP brut {3,4}, CONDMC brut {AND idmc in (1,2)}, CONDOR brut {AND idor=53}, POSD entier, POSF entier -> idurl, idrapport, nb
-- Joined, since for a long list of reports alone the planner would rather read an index of all years than the table.
SELECT P.idurl, P.idrapport, count(*) AS nb
FROM "prj[*IDPROJ*]".rapports R JOIN "prj[*IDPROJ*]".res_pos P ON P.idrapport = R.id
WHERE R.id IN ([*CONDRAP*]) AND P."position" >= [*POSD*] AND P."position" < [*POSF*] [*CONDMC*] [*CONDOR*]
GROUP BY 1, 2 ORDER BY 1, 2
