-- IDPROJ entier -> id, nomD, dernier, prochain, modification, nbr, typ, profondeur, vjxactif
SELECT id, commun.clair(nom, [*CLE*]) AS nomD, dernier, prochain, modification, coalesce(nbr, 0) AS nbr,
       typ::text, profondeur, coalesce(vjxactif, false) AS vjxactif
FROM "prj[*IDPROJ*]".profils ORDER BY id
