-- -> tab
SELECT format('%I.%I', schemaname, sequencename) AS tab FROM pg_sequences WHERE schemaname ~ '^(commun|prj-?[0-9]+|cr-?[0-9]+-[0-9]+)$' ORDER BY 1
