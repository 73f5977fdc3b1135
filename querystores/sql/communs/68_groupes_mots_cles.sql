-- IDPROJ entier, IDRAPPORT entier -> id, nom
SELECT id, nomgroupe AS nom FROM "prj[*IDPROJ*]".groupemc ORDER BY 2, 1
