-- IDPROJET entier, IDRAPPORT entier
UPDATE "prj[*IDPROJET*]".res_notoanap SET et = 'E' WHERE idr = [*IDRAPPORT*] AND et = 'N'
