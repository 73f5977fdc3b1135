-- NUMPRJ entier -> id, nomgroupeD
SELECT id, nomgroupe AS nomgroupeD FROM "prj[*NUMPRJ*]".groupemc ORDER BY 2, 1
