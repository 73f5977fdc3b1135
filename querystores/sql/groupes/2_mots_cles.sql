-- NUMPRJ entier -> id, MCD, score
SELECT id, commun.clair(mc, [*CLE*]) AS MCD, coalesce(score, 0) AS score FROM "prj[*NUMPRJ*]".mc ORDER BY 2, 1
