-- IDPROJET entier, IDRAPPORT entier
DELETE FROM "prj[*IDPROJET*]".res_lead WHERE idrapport = [*IDRAPPORT*]
