-- IDPROJ entier, IDANA entier -> fait
SELECT EXISTS (SELECT FROM "cr[*IDPROJ*]-[*IDANA*]".cache_liancre) AS fait
