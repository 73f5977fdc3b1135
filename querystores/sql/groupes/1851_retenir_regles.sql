-- NUMPRJ entier, IDG entier -> idgroupe
SELECT idgroupe FROM "prj[*NUMPRJ*]".groupeurl WHERE idgroupe = [*IDG*] FOR KEY SHARE
