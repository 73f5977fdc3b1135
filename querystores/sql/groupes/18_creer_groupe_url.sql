-- NUMPRJ entier, NOMG texte -> id
INSERT INTO "prj[*NUMPRJ*]".groupeurl (nomgroupe) VALUES ([*NOMG*]) RETURNING idgroupe AS id
