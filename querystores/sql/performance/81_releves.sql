-- NUMPRJ entier, TYPE entier -> id, datestart, dateend, idsite
SELECT id, datestart, dateend, idsite FROM "prj[*NUMPRJ*]".analytics_recup WHERE type = [*TYPE*] ORDER BY datestart DESC, id DESC
