-- Figures that were stored by older rules would make the next report differ where nothing has changed. Those of each
-- analysis's three newest reports are worked out anew when somebody asks for them: sums of backlinks, and scores by
-- search volumes.
-- An analysis that followed a site by http and by https follows one of them now: that one takes over the site's backlinks.
SET LOCAL search_path = "prj[*NUMPRJ*]", pg_catalog;

WITH sites AS MATERIALIZED (
  SELECT id, regexp_replace(rtrim(lower(commun.clair(nomdomaine, [*CLE*])), './'), '^https?://', '') AS cle FROM url),
doubles AS MATERIALIZED (
  SELECT R.idprofil, R.id AS idrapport, S.id, min(G.id) AS garde
  FROM profils P JOIN rapports R ON R.idprofil = P.id JOIN rapport_url U ON U.idrapport = R.id JOIN sites S ON S.id = U.idurl
  JOIN profil_url F ON F.idprofil = P.id JOIN sites G ON G.id = F.idurl AND G.cle = S.cle
  WHERE P.typ = 'NOT' GROUP BY 1, 2, 3 HAVING bool_and(G.id <> S.id)),
liens AS (
  UPDATE res_notoanapd L SET idsdest = garde FROM doubles D WHERE L.idr = D.idrapport AND L.idsdest = D.id),
suivis AS (
  INSERT INTO rapport_url (idrapport, idurl, pr)
  SELECT idrapport, garde, max(pr) FROM doubles D JOIN rapport_url U USING (idrapport) WHERE U.idurl = D.id
    AND NOT EXISTS (SELECT FROM rapport_url G WHERE (G.idrapport, G.idurl) = (D.idrapport, garde))
  GROUP BY 1, 2),
retires AS (
  DELETE FROM rapport_url U USING doubles D WHERE (U.idrapport, U.idurl) = (D.idrapport, D.id)),
recents AS (
  SELECT id, idprofil FROM (
    SELECT id, idprofil, row_number() OVER (PARTITION BY idprofil ORDER BY id DESC) AS rang FROM rapports WHERE etat = 'F') R
  WHERE rang <= 3),
scores AS (
  DELETE FROM commun.parametredate D USING recents R JOIN profils P ON P.id = R.idprofil
  WHERE P.typ = 'POS' AND P.ponderationmcauto = 1
    AND (D.nom, D.idp, D.ida, D.idr) = ('cachScorePerf', [*NUMPRJ*], P.id, R.id)),
refaits AS MATERIALIZED (
  SELECT id FROM recents UNION SELECT id FROM rapports WHERE idprofil IN (SELECT idprofil FROM doubles)),
courbes AS (
  DELETE FROM cache_syntbl WHERE idrapport IN (SELECT id FROM refaits))
DELETE FROM res_notosynthese WHERE idr IN (SELECT id FROM refaits);
