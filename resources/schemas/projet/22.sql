-- What a newly followed site has gained since a report that didn't cover it is unknown. Stored sums and marks of links
-- called all its links gained: those reports are worked out anew when somebody opens them.
SET LOCAL search_path = "prj[*NUMPRJ*]", pg_catalog;

WITH releves AS (
  SELECT R.id, lag(R.id) OVER (PARTITION BY idprofil ORDER BY R.id) AS avant
  FROM rapports R JOIN profils P ON P.id = idprofil WHERE P.typ = 'NOT' AND etat = 'F'),
refaits AS (
  SELECT R.id FROM releves R JOIN rapport_url U ON U.idrapport = R.id
  WHERE avant IS NOT NULL AND NOT EXISTS (SELECT FROM rapport_url A WHERE (A.idrapport, A.idurl) = (avant, U.idurl))),
courbes AS (
  DELETE FROM cache_syntbl WHERE idrapport IN (SELECT id FROM refaits))
DELETE FROM res_notosynthese WHERE idr IN (SELECT id FROM refaits);
