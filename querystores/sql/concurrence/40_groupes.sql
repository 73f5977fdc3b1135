-- IDPROJ entier, IDPROFIL entier -> idgs, nomD, idurl, nomdomaine
-- One row for each domain; an empty group has one without.
SELECT G.idgs, G.nom AS nomD, D.id AS idurl, D.nomdomaine FROM "prj[*IDPROJ*]".groupesite G
LEFT JOIN "prj[*IDPROJ*]".groupesite_detail M ON M.idgs = G.idgs
LEFT JOIN "prj[*IDPROJ*]".src_urldom D ON D.id = M.idurl
WHERE G.idprofil = [*IDPROFIL*] ORDER BY G.nom, G.idgs
