-- NUMPRJ entier, IDG entier, NOM texte
UPDATE "prj[*NUMPRJ*]".groupeurl SET nomgroupe = [*NOM*] WHERE idgroupe = [*IDG*]
