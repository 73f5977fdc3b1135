-- IDPROJET entier, IDRAPPORT entier
DELETE FROM "prj[*IDPROJET*]".res_leadtmp WHERE idrapport = [*IDRAPPORT*];
DELETE FROM "prj[*IDPROJET*]".res_nototmp WHERE idrapport = [*IDRAPPORT*];
DELETE FROM "prj[*IDPROJET*]".res_prestmp WHERE idrapport = [*IDRAPPORT*]
