-- IDPROJ entier, IDRAP entier -> id, url, propr, pr
-- The main site and what an analysis that follows sites names today. Where there is none, all sites but those that
-- only an audit names.
WITH nommes AS (
  SELECT S.idurl, P.typ <> 'ANS' AS suivi
  FROM "prj[*IDPROJ*]".profil_url S JOIN "prj[*IDPROJ*]".profils P ON P.id = S.idprofil)
SELECT D.id, D.nomdomaine AS url, coalesce(U.propr, false) AS propr, -2 AS pr
FROM (SELECT id, propr, regexp_replace(lower(rtrim(commun.clair(nomdomaine, [*CLE*]), './')), '^https?://', '') AS hote
      FROM "prj[*IDPROJ*]".url S
      WHERE propr OR EXISTS (SELECT FROM nommes WHERE idurl = S.id AND suivi)
         OR NOT EXISTS (SELECT FROM nommes WHERE idurl = S.id OR suivi)) U
JOIN "prj[*IDPROJ*]".src_urldom D ON regexp_replace(D.nomdomaine, '^https?://', '') = U.hote
ORDER BY 3 DESC, U.id
