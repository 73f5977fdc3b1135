-- IDPROJET entier, IDRAPPORT entier
DELETE FROM "prj[*IDPROJET*]".res_pos WHERE idrapport = [*IDRAPPORT*]
