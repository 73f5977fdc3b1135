-- NUMPRJ entier, IDR entier -> idsite, id, datestart, dateend
SELECT A.idsite, A.id, A.datestart, A.dateend FROM "prj[*NUMPRJ*]".analytics_recup A, "prj[*NUMPRJ*]".rapports R
WHERE R.id = [*IDR*] AND A.type = 1 AND R.date::date BETWEEN A.datestart AND A.dateend ORDER BY 1, 2
