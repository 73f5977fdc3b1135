-- TABLE brut {commun.projet}
-- The first data of a new schema. TRUNCATE would make the files of each table and index a second time.
DELETE FROM [*TABLE*]
