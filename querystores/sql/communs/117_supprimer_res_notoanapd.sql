-- IDPROJET entier, IDRAPPORT entier
DELETE FROM "prj[*IDPROJET*]".res_notoanapd WHERE idr = [*IDRAPPORT*]
