-- IDPROJET entier, IDRAPPORT entier -> nom, inutile, idor
SELECT coalesce(L.nom, R.nom) AS nom, 0 AS inutile, R.idor
FROM "prj[*IDPROJET*]".rapport_or R LEFT JOIN commun.orlisting L ON L.id = R.idor
WHERE R.idrapport = [*IDRAPPORT*] ORDER BY 1, 3
