-- NUMPRJ entier, IDG entier
DELETE FROM "prj[*NUMPRJ*]".groupemc_detail WHERE idg = [*IDG*]
