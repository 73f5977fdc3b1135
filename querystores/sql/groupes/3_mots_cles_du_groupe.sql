-- NUMPRJ entier, IDG entier -> id, MCD, score
SELECT M.id, commun.clair(M.mc, [*CLE*]) AS MCD, coalesce(M.score, 0) AS score
FROM "prj[*NUMPRJ*]".groupemc_detail D JOIN "prj[*NUMPRJ*]".mc M ON M.id = D.idmc WHERE D.idg = [*IDG*] ORDER BY 2, 1
