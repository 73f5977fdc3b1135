-- IDPRJ entier -> id, nomdomaineD, propr
SELECT id, commun.clair(nomdomaine, [*CLE*]) AS nomdomaineD, coalesce(propr, false) AS propr
FROM "prj[*IDPRJ*]".url ORDER BY id
