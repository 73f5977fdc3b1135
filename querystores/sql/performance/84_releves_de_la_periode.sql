-- NUMPRJ entier, IDR entier, DATE1 date, DATE2 date -> idsite, id, datestart, dateend
SELECT idsite, id, datestart, dateend FROM "prj[*NUMPRJ*]".analytics_recup
WHERE type = 1 AND datestart <= [*DATE1*] AND dateend >= [*DATE2*] ORDER BY 1, 2
