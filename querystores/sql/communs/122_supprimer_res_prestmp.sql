-- IDPROJET entier, IDRAPPORT entier
DELETE FROM "prj[*IDPROJET*]".res_prestmp WHERE idrapport = [*IDRAPPORT*]
