-- IDPROJ entier, IDANA entier, LIMIT entier -> ancre, nbl, nbps, nbpd
SELECT ancre, nbl, nbps, nbpd FROM "cr[*IDPROJ*]-[*IDANA*]".cache_liancre
ORDER BY nbl DESC NULLS LAST, ancre LIMIT nullif([*LIMIT*], 0)
