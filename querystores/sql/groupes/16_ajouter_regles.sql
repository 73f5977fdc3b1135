-- NUMPRJ entier, IDG entier, NOMR textes, TYPER entiers
INSERT INTO "prj[*NUMPRJ*]".groupeurl_detail (idgroupe, regle, typeregle)
SELECT G.idgroupe, R.regle, R.typeregle
FROM "prj[*NUMPRJ*]".groupeurl G, unnest([*NOMR*], [*TYPER*]) WITH ORDINALITY AS R (regle, typeregle, ordre)
WHERE G.idgroupe = [*IDG*] ORDER BY R.ordre
