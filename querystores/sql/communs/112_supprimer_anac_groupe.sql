-- IDPROJET entier, IDRAPPORT entier
DELETE FROM "prj[*IDPROJET*]".anac_groupe WHERE idrapport = [*IDRAPPORT*]
