-- -> nspname
SELECT nspname FROM pg_namespace WHERE nspname ~ '^(commun|prj-?[0-9]+|cr-?[0-9]+-[0-9]+)$' ORDER BY 1
