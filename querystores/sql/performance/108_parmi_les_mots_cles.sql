-- MOTS entiers -> fragment {SELECT 1 FROM "prj-10".res_pos P WHERE true ...}
-- The cast has PostgreSQL hash the list.
AND P.idmc = ANY ([*MOTS*]::integer[])
