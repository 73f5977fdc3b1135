-- NUMPRJ entier, IDR entier -> id, score
SELECT M.id, coalesce(M.score, 0) AS score FROM "prj[*NUMPRJ*]".rapport_mc R JOIN "prj[*NUMPRJ*]".mc M ON M.id = R.idmc
WHERE R.idrapport = [*IDR*] ORDER BY 1
