-- An analysis may name a site by http and by https. It is one: the main site, else the one with https. Its reports gave
-- the positions to either of the two, so the next one would call them all new.
SET LOCAL search_path = "prj[*NUMPRJ*]", pg_catalog;

WITH sites AS (
  SELECT id, coalesce(propr, false) AS propr, rtrim(lower(commun.clair(nomdomaine, [*CLE*])), './') AS adresse FROM url),
doubles AS (
  SELECT idprofil, id, garde FROM (
    SELECT P.idprofil, S.id, first_value(S.id) OVER (
      PARTITION BY P.idprofil, regexp_replace(adresse, '^https?://', '')
      ORDER BY propr DESC, adresse LIKE 'https:%' DESC, S.id) AS garde
    FROM profil_url P JOIN sites S ON S.id = P.idurl) S
  WHERE id <> garde),
releves AS (
  SELECT R.id AS idrapport, D.id, D.garde FROM doubles D JOIN rapports R USING (idprofil)
  JOIN profils P ON P.id = idprofil AND P.typ = 'POS'),
positions AS (
  UPDATE res_pos P SET idurl = garde FROM releves R WHERE P.idrapport = R.idrapport AND P.idurl = R.id),
suivis AS (
  INSERT INTO rapport_url (idrapport, idurl, pr)
  SELECT DISTINCT U.idrapport, garde, -2 FROM rapport_url U JOIN releves R ON (U.idrapport, U.idurl) = (R.idrapport, R.id)
  WHERE NOT EXISTS (SELECT FROM rapport_url G WHERE (G.idrapport, G.idurl) = (R.idrapport, garde))),
retires AS (
  DELETE FROM rapport_url U USING releves R WHERE (U.idrapport, U.idurl) = (R.idrapport, R.id)),
meilleures AS (
  DELETE FROM cache_meilpos WHERE idrapport IN (SELECT idrapport FROM releves)),
precedentes AS (
  DELETE FROM cache_meilposprec WHERE idrapport IN (SELECT idrapport FROM releves)),
sommes AS (
  DELETE FROM cache_scores WHERE idrapport IN (SELECT idrapport FROM releves))
DELETE FROM profil_url P USING doubles D WHERE (P.idprofil, P.idurl) = (D.idprofil, D.id);
