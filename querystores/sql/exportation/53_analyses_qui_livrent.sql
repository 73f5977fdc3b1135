-- IDP entier, IDU entier -> nomD
SELECT commun.clair(nom, [*CLE*]) AS nomD FROM "prj[*IDP*]".profils
WHERE envoimail AND idpexportation = [*IDP*] AND iduexportation = [*IDU*] ORDER BY id
