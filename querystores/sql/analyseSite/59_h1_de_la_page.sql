-- IDPROJ entier, IDANA entier, IDP entier -> titre, nb
SELECT H.h1 AS titre, count(DISTINCT A.idp) AS nb
FROM "cr[*IDPROJ*]-[*IDANA*]".duplicateh1 H JOIN "cr[*IDPROJ*]-[*IDANA*]".duplicateh1 A USING (h1)
WHERE H.idp = [*IDP*] AND H.h1 <> '' GROUP BY H.h1 ORDER BY min(H.ordre)
