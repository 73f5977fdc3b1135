-- NUMPRJ entier, IDPROF entier, NOM texte -> idgs
INSERT INTO "prj[*NUMPRJ*]".groupesite (idprofil, nom) VALUES ([*IDPROF*], [*NOM*]) RETURNING idgs
