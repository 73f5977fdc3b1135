-- POND entiers, POSI entiers
INSERT INTO commun."position" ("position", ponderation) SELECT * FROM unnest([*POSI*]::integer[], [*POND*]::integer[])
ON CONFLICT ("position") DO UPDATE SET ponderation = excluded.ponderation
