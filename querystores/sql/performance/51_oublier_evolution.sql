-- IDPROJ entier, IDRAP1 entier
DELETE FROM "prj[*IDPROJ*]".cache_meilpos WHERE idrapport = [*IDRAP1*]
