-- IDP entier, ANCIEN entier
-- The report models of an imported project. Style sheets and the models of others didn't come along.
UPDATE "prj[*IDP*]".exp_model SET idcss = 1;
UPDATE "prj[*IDP*]".profils P
SET idpexportation = -1, iduexportation = coalesce((SELECT min(idu) FROM commun.exp_model
      WHERE typemod = CASE btrim(P.typ) WHEN 'ANS' THEN 'SITE' ELSE btrim(P.typ) END), -1)
WHERE iduexportation > 0 AND idpexportation <> [*ANCIEN*]
  AND NOT (idpexportation = -1 AND iduexportation IN (SELECT idu FROM commun.exp_model));
UPDATE "prj[*IDP*]".profils SET idpexportation = [*IDP*] WHERE idpexportation = [*ANCIEN*];
INSERT INTO commun.exp_favori (idp, idu, nom, typemod)
SELECT [*IDP*], idu, coalesce(nom, ''), typemod FROM "prj[*IDP*]".exp_model WHERE favoris AND typemod IS NOT NULL
ON CONFLICT DO NOTHING
