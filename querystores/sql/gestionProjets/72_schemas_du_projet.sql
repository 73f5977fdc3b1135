-- IDPRJ entier -> nom_schema
SELECT nspname AS nom_schema FROM pg_namespace
WHERE nspname = 'prj[*IDPRJ*]' OR starts_with(nspname, 'cr[*IDPRJ*]-') ORDER BY 1
