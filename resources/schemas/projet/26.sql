-- Curves ask which reports had which keyword.
SET LOCAL search_path = "prj[*NUMPRJ*]", pg_catalog;

CREATE INDEX indexrapport_mc ON rapport_mc (idrapport, idmc);
