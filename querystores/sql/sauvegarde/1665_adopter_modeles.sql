-- IDP entier, ANCIEN entier
-- The report models of an imported project. Style sheets didn't come along.
UPDATE "prj[*IDP*]".exp_model SET idcss = 1;
UPDATE "prj[*IDP*]".profils SET idpexportation = [*IDP*] WHERE idpexportation = [*ANCIEN*];
INSERT INTO commun.exp_favori (idp, idu, nom, typemod)
SELECT [*IDP*], idu, coalesce(nom, ''), typemod FROM "prj[*IDP*]".exp_model WHERE favoris AND typemod IS NOT NULL
ON CONFLICT DO NOTHING
