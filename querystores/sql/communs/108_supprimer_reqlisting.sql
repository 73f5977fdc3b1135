-- IDPROJET entier, IDRAPPORT entier
DELETE FROM "prj[*IDPROJET*]".reqlisting WHERE idr = [*IDRAPPORT*]
