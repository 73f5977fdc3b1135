-- NUMPRJ entier, IDR entier -> idsite, id, datestart, dateend
SELECT DISTINCT ON (A.idsite) A.idsite, A.id, A.datestart, A.dateend
FROM "prj[*NUMPRJ*]".analytics_recup A, "prj[*NUMPRJ*]".rapports R
WHERE R.id = [*IDR*] AND A.type = 1 AND A.dateend < R.date::date ORDER BY A.idsite, A.dateend DESC, A.id DESC
