-- MOTIF texte -> schema, nom, colonnes
-- In the order of their making: a table comes after those that it refers to.
SELECT N.nspname AS schema, C.relname AS nom,
       (SELECT json_agg(attname ORDER BY attnum) FROM pg_attribute
        WHERE attrelid = C.oid AND attnum > 0 AND NOT attisdropped AND attgenerated = '') AS colonnes
FROM pg_class C JOIN pg_namespace N ON N.oid = C.relnamespace
WHERE C.relkind = 'r' AND C.relname <> 'version' AND N.nspname ~ [*MOTIF*] ORDER BY N.nspname, C.oid
