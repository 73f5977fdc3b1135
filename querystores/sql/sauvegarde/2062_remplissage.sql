-- SCHEMA texte, NOM texte -> taille, index, utile
-- Bytes: of the table, of its indexes, and of its rows with their headers as the last ANALYZE found them.
SELECT pg_relation_size(C.oid) AS taille, pg_indexes_size(C.oid) AS index,
       ceil(C.reltuples * (32 + (SELECT coalesce(sum(S.avg_width * (1 - S.null_frac)), 0) FROM pg_stats S
                                 WHERE S.schemaname = N.nspname AND S.tablename = C.relname)))::bigint AS utile
FROM pg_class C JOIN pg_namespace N ON N.oid = C.relnamespace WHERE N.nspname = [*SCHEMA*] AND C.relname = [*NOM*]
