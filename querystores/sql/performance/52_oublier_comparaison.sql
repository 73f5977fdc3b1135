-- IDPROJ entier, IDRAP1 entier
DELETE FROM "prj[*IDPROJ*]".cache_meilposprec WHERE idrapport = [*IDRAP1*]
