-- IDPROJET entier, IDRAPPORT entier
DELETE FROM "prj[*IDPROJET*]".res_leadtmp WHERE idrapport = [*IDRAPPORT*]
