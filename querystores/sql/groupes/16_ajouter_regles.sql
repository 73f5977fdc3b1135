-- NUMPRJ entier, IDG entier, NOMR textes, TYPER entiers
INSERT INTO "prj[*NUMPRJ*]".groupeurl_detail (idgroupe, regle, typeregle)
SELECT [*IDG*], regle, typeregle FROM unnest([*NOMR*], [*TYPER*]) WITH ORDINALITY AS r (regle, typeregle, ordre)
ORDER BY ordre
