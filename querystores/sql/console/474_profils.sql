-- IDPROJET entier -> id, nomProfil, typ, dernier, prochain, programmation
SELECT id, commun.clair(nom, [*CLE*]) AS nomProfil, typ::text, dernier, prochain, programmation
FROM "prj[*IDPROJET*]".profils ORDER BY id
