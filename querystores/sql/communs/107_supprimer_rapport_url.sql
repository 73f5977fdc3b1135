-- IDPROJET entier, IDRAPPORT entier
DELETE FROM "prj[*IDPROJET*]".rapport_url WHERE idrapport = [*IDRAPPORT*]
