-- IDPROJ entier, IDPROFIL entier
DELETE FROM "prj[*IDPROJ*]".groupesite_detail D USING "prj[*IDPROJ*]".groupesite G
WHERE G.idgs = D.idgs AND G.idprofil = [*IDPROFIL*]
  AND NOT EXISTS (SELECT FROM "prj[*IDPROJ*]".src_urldom S WHERE S.id = D.idurl)
