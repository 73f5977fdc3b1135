-- IDPROJET entier, IDRAPPORT entier
DELETE FROM "prj[*IDPROJET*]".rapport_mc WHERE idrapport = [*IDRAPPORT*]
