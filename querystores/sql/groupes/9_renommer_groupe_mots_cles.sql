-- NUMPRJ entier, IDG entier, NOM texte
UPDATE "prj[*NUMPRJ*]".groupemc SET nomgroupe = [*NOM*] WHERE id = [*IDG*]
