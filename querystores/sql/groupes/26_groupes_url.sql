-- NUMPRJ entier -> nomgroupeD, idgroupe
SELECT nomgroupe AS nomgroupeD, idgroupe FROM "prj[*NUMPRJ*]".groupeurl ORDER BY 1, 2
