-- IDPROJ entier, IDANA entier, PR entier -> fragment {SELECT 1 FROM "cr[*IDPROJ*]-[*IDANA*]".page P WHERE true ...}
 AND (coalesce(P.pr, -2) = [*PR*])
