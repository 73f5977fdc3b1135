-- IDPROJ entier, IDPROF entier -> nomD, prochain, modification, profondeur
SELECT commun.clair(nom, [*CLE*]) AS nomD, prochain, modification, profondeur
FROM "prj[*IDPROJ*]".profils WHERE id = [*IDPROF*]
