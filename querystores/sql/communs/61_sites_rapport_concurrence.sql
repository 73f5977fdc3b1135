-- IDPROJ entier, IDRAP entier -> id, url, propr, pr
SELECT D.id, D.nomdomaine AS url, coalesce(U.propr, false) AS propr, -2 AS pr
FROM (SELECT id, propr, regexp_replace(lower(rtrim(commun.clair(nomdomaine, [*CLE*]), './')), '^https?://', '') AS hote
      FROM "prj[*IDPROJ*]".url) U
JOIN "prj[*IDPROJ*]".src_urldom D ON regexp_replace(D.nomdomaine, '^https?://', '') = U.hote
ORDER BY 3 DESC, U.id
