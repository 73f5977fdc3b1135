-- IDPROJET entier, IDRAPPORT entier, IDURL entier, IDAUTRE entier -> SCO
-- Pages that could not be read in the other report tell nothing.
SELECT count(*)::double precision AS SCO FROM "prj[*IDPROJET*]".res_notoanapd L
WHERE idr = [*IDRAPPORT*] AND idsdest = [*IDURL*] AND idp NOT IN (
  SELECT idp FROM "prj[*IDPROJET*]".res_notoanap WHERE idr = [*IDAUTRE*] AND et = 'E')
