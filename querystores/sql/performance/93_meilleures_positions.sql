-- FILTRE brut {AND P.idor = 53}, REG brut {idmc}, LISTVAL brut {-1,3}, IDPROJ entier, IDPROF entier, DATED date, IDOR entier, IDMC entier, IDURL entier -> idetudie, idrapport, meilpos
SELECT P.[*REG*] AS idetudie, P.idrapport, min(P."position") AS meilpos
FROM "prj[*IDPROJ*]".rapports R JOIN "prj[*IDPROJ*]".res_pos P ON P.idrapport = R.id
WHERE R.idprofil = [*IDPROF*] AND R.etat = 'F' AND R.date >= [*DATED*] AND P.[*REG*] IN ([*LISTVAL*]) [*FILTRE*]
GROUP BY 1, 2 ORDER BY 1, 2
