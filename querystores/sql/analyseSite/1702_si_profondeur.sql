-- IDPROJ entier, IDANA entier, MIN entier, MAX entier -> fragment {SELECT 1 FROM "cr[*IDPROJ*]-[*IDANA*]".page P WHERE true ...}
 AND (P.prof BETWEEN [*MIN*] AND [*MAX*])
