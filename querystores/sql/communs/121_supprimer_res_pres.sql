-- IDPROJET entier, IDRAPPORT entier
DELETE FROM "prj[*IDPROJET*]".res_pres WHERE idrapport = [*IDRAPPORT*]
