-- IDPROJET entier, IDRAPPORT entier
DELETE FROM "prj[*IDPROJET*]".res_notosynthese WHERE idr = [*IDRAPPORT*]
