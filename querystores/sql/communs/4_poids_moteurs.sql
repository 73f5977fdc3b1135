-- NUMPRJ entier, IDR entier -> id, score
SELECT O.id, O.score FROM "prj[*NUMPRJ*]".rapport_or R JOIN commun.orlisting O ON O.id = R.idor
WHERE R.idrapport = [*IDR*] ORDER BY 1
