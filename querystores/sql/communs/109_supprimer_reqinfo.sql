-- IDPROJET entier, IDRAPPORT entier
DELETE FROM "prj[*IDPROJET*]".reqinfo WHERE idr = [*IDRAPPORT*]
