-- IDPROJET entier, IDRAPPORT entier
DELETE FROM "prj[*IDPROJET*]".rapport_or WHERE idrapport = [*IDRAPPORT*]
