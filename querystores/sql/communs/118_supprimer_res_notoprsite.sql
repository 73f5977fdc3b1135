-- IDPROJET entier, IDRAPPORT entier
DELETE FROM "prj[*IDPROJET*]".res_notoprsite WHERE idr = [*IDRAPPORT*]
