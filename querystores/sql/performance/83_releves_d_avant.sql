-- NUMPRJ entier, IDR entier -> idsite, id, datestart, dateend
-- The newest period before the report. A site whose figures end earlier has none for it.
WITH avant AS (
  SELECT A.idsite, A.id, A.datestart, A.dateend
  FROM "prj[*NUMPRJ*]".analytics_recup A, "prj[*NUMPRJ*]".rapports R
  WHERE R.id = [*IDR*] AND A.type = 1 AND A.dateend < R.date::date)
SELECT DISTINCT ON (idsite) idsite, id, datestart, dateend FROM avant
WHERE dateend = (SELECT max(dateend) FROM avant) ORDER BY idsite, id DESC
