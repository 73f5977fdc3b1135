-- IDPROJET entier, IDRAPPORT entier
DELETE FROM "prj[*IDPROJET*]".res_nototmp WHERE idrapport = [*IDRAPPORT*]
