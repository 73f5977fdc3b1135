-- NUMPRJ entier, IDG entier
DELETE FROM "prj[*NUMPRJ*]".groupeurl_detail WHERE idgroupe = [*IDG*]
