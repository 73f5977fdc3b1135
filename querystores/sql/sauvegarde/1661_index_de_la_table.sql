-- SCHEMA texte, NOM texte -> retirer, refaire
SELECT 'DROP INDEX ' || indexrelid::regclass AS retirer, pg_get_indexdef(indexrelid) AS refaire
FROM pg_index WHERE indrelid = format('%I.%I', [*SCHEMA*], [*NOM*])::regclass AND NOT indisclustered
  AND NOT EXISTS (SELECT FROM pg_constraint WHERE conindid = indexrelid)
