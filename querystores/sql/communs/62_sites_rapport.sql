-- IDPROJ entier, IDRAP entier -> id, url, propr, pr
SELECT U.id, commun.clair(U.nomdomaine, [*CLE*]) AS url, coalesce(U.propr, false) AS propr, coalesce(R.pr, -2) AS pr
FROM "prj[*IDPROJ*]".rapport_url R JOIN "prj[*IDPROJ*]".url U ON U.id = R.idurl
WHERE R.idrapport = [*IDRAP*] ORDER BY 3 DESC, U.id
