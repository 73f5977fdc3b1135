-- IDPRJ entier -> nomdomaineD
SELECT commun.clair(nomdomaine, [*CLE*]) AS nomdomaineD FROM "prj[*IDPRJ*]".url
ORDER BY coalesce(propr, false) DESC, id LIMIT 1
