-- IDP entier, ANCIEN entier -> nomD, envoimail
-- Analyses of an imported project whose report model isn't here, since another project had it: they take the shipped
-- one.
UPDATE "prj[*IDP*]".profils P
SET idpexportation = -1, iduexportation = coalesce((SELECT min(idu) FROM commun.exp_model
      WHERE typemod = CASE btrim(P.typ) WHEN 'ANS' THEN 'SITE' ELSE btrim(P.typ) END), -1)
WHERE iduexportation > 0 AND idpexportation <> [*ANCIEN*]
  AND NOT (idpexportation = -1 AND iduexportation IN (SELECT idu FROM commun.exp_model))
RETURNING commun.clair(nom, [*CLE*]) AS nomD, coalesce(envoimail, false) AS envoimail
