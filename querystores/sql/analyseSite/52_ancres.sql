-- IDPROJ entier, IDANA entier, LIMIT entier -> ancre, nbl, nbps, nbpd
-- A redirect counts as a link without an anchor.
SELECT ancre, nbl, nbps, nbpd FROM "cr[*IDPROJ*]-[*IDANA*]".cache_liancre WHERE ancre <> ''
ORDER BY nbl DESC NULLS LAST, ancre LIMIT nullif([*LIMIT*], 0)
