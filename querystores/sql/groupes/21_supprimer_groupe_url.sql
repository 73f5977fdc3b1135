-- NUMPRJ entier, IDG entier
DELETE FROM "prj[*NUMPRJ*]".groupeurl WHERE idgroupe = [*IDG*]
