-- NUMPRJ entier, IDG entier
DELETE FROM "prj[*NUMPRJ*]".groupemc WHERE id = [*IDG*]
