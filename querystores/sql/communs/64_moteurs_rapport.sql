-- IDPROJ entier, IDRAP entier -> idor, nom, score, nomrapport
SELECT R.idor, O.nom, coalesce(O.score, 100) AS score, R.nom AS nomrapport
FROM "prj[*IDPROJ*]".rapport_or R LEFT JOIN commun.orlisting O ON O.id = R.idor
WHERE R.idrapport = [*IDRAP*] ORDER BY 1
