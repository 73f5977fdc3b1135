-- IDPROJET entier, IDRAPPORT entier -> idrapport
SELECT idrapport FROM "prj[*IDPROJET*]".res_pos WHERE idrapport = [*IDRAPPORT*] LIMIT 1
