-- -> tab
SELECT format('%I.%I', schemaname, tablename) AS tab FROM pg_tables WHERE schemaname ~ '^(commun|prj-?[0-9]+|cr-?[0-9]+-[0-9]+)$' ORDER BY 1
