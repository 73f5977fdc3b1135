-- IDPROJET entier, IDRAPPORT entier
-- Made while it was collected.
DELETE FROM "prj[*IDPROJET*]".cache_meilpos WHERE idrapport = [*IDRAPPORT*];
DELETE FROM "prj[*IDPROJET*]".cache_meilposprec WHERE idrapport = [*IDRAPPORT*]
