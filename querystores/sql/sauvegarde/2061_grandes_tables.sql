-- -> schema, nom
-- The smallest first: each gives room for the next.
SELECT N.nspname AS schema, C.relname AS nom
FROM pg_class C JOIN pg_namespace N ON N.oid = C.relnamespace
WHERE C.relkind = 'r' AND N.nspname ~ '^(commun|prj-?[0-9]+|cr-?[0-9]+-[0-9]+)$' AND pg_relation_size(C.oid) > 1000000
ORDER BY pg_relation_size(C.oid)
