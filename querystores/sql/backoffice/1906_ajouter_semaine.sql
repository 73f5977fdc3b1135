-- IDP entier, IDSITE entier, LUNDI texte {2024-01-01} -> id
-- One row for each kind, in their order; none for a site that is gone.
WITH R AS (
  INSERT INTO "prj[*IDP*]".analytics_recup (datestart, dateend, type, idsite)
  SELECT [*LUNDI*]::date, [*LUNDI*]::date + 6, T, [*IDSITE*] FROM generate_series(1, 4) T
  WHERE EXISTS (SELECT 1 FROM "prj[*IDP*]".url WHERE id = [*IDSITE*]) RETURNING id, type)
SELECT id FROM R ORDER BY type
