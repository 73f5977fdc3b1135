-- IDPROJET entier, IDRAPPORT entier
DELETE FROM "prj[*IDPROJET*]".anac_pages WHERE idrapport = [*IDRAPPORT*]
