-- IDPROJ entier, IDANA entier, CHEMINS textes -> fragment {SELECT 1 FROM "cr[*IDPROJ*]-[*IDANA*]".page P WHERE false ...}
 OR P.url = ANY ([*CHEMINS*])
