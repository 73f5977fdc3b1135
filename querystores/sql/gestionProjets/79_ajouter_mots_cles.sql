-- IDP entier, MC textes, PONDERATION entiers
WITH saisis AS (
  SELECT commun.chiffre(mc, [*CLE*]) AS mc, min(ordre) AS ordre,
         (array_agg(score ORDER BY ordre) FILTER (WHERE score > 0))[1] AS score
  FROM unnest([*MC*], [*PONDERATION*]) WITH ORDINALITY AS s (mc, score, ordre) GROUP BY 1),
connus AS (
  UPDATE "prj[*IDP*]".mc M SET score = S.score FROM saisis S WHERE M.mc = S.mc AND S.score IS NOT NULL)
INSERT INTO "prj[*IDP*]".mc (mc, score)
SELECT mc, coalesce(score, 50) FROM saisis S
WHERE NOT EXISTS (SELECT FROM "prj[*IDP*]".mc M WHERE M.mc = S.mc) ORDER BY ordre
