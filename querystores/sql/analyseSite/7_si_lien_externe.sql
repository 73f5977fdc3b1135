-- IDPROJ entier, IDANA entier, IDP entier -> fragment {SELECT 1 FROM "cr[*IDPROJ*]-[*IDANA*]".page P WHERE true ...}
 AND P.idp IN (SELECT ids FROM "cr[*IDPROJ*]-[*IDANA*]".link_ext WHERE idd = [*IDP*])
