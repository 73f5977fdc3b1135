-- IDPROJET entier, IDRAPPORT entier, IDURL entier -> SCO
SELECT count(*)::double precision AS SCO FROM "prj[*IDPROJET*]".res_notoanapd
WHERE idr = [*IDRAPPORT*] AND idsdest = [*IDURL*]
