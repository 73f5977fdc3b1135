-- IDPROJET entier, IDRAPPORT entier
DELETE FROM "prj[*IDPROJET*]".res_notoanap WHERE idr = [*IDRAPPORT*]
