-- -> schema, nom
-- As the last ANALYZE found them, and those that had none: asking for a size waits for whoever has locked the table.
-- The smallest first: each gives room for the next.
SELECT N.nspname AS schema, C.relname AS nom
FROM pg_class C JOIN pg_namespace N ON N.oid = C.relnamespace
WHERE C.relkind = 'r' AND N.nspname ~ '^(commun|prj-?[0-9]+|cr-?[0-9]+-[0-9]+)$'
  AND (C.relpages > 120 OR C.reltuples < 0)
ORDER BY C.relpages
