-- NUMPRJ entier, NOM texte -> id
INSERT INTO "prj[*NUMPRJ*]".groupemc (nomgroupe) VALUES ([*NOM*]) RETURNING id
