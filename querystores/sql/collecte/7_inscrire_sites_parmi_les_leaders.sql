-- IDPROJET entier
-- A result of one of the project's sites finds it by equal text, so the dictionary takes the project's spelling.
WITH site AS (
  SELECT DISTINCT ON (cle) cle, adresse FROM (
    SELECT U.id, rtrim(commun.clair(U.nomdomaine, [*CLE*]), './') AS adresse,
           lower(regexp_replace(rtrim(commun.clair(U.nomdomaine, [*CLE*]), './'), '^https?://', '')) AS cle
    FROM "prj[*IDPROJET*]".url U) S
  WHERE cle NOT LIKE '*%' AND cle <> '' ORDER BY cle, id),
connu AS (
  UPDATE "prj[*IDPROJET*]".src_urldom D SET nomdomaine = S.adresse FROM site S
  WHERE lower(regexp_replace(D.nomdomaine, '^https?://', '')) = S.cle RETURNING S.cle)
INSERT INTO "prj[*IDPROJET*]".src_urldom (nomdomaine)
SELECT adresse FROM site WHERE cle NOT IN (SELECT cle FROM connu)
