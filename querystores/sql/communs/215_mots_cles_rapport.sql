-- IDPROJ entier, IDRAP entier -> id, mc, score, nbrzone
SELECT M.id, commun.clair(M.mc, [*CLE*]) AS mc, coalesce(M.score, 0) AS score, R.nbrzone
FROM "prj[*IDPROJ*]".rapport_mc R JOIN "prj[*IDPROJ*]".mc M ON M.id = R.idmc
WHERE R.idrapport = [*IDRAP*] ORDER BY 2, 1
