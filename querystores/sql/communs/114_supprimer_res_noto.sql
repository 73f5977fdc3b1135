-- IDPROJET entier, IDRAPPORT entier
DELETE FROM "prj[*IDPROJET*]".res_noto WHERE idrapport = [*IDRAPPORT*]
