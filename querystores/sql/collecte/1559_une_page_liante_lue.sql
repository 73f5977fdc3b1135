-- IDPROJET entier, IDRAPPORT entier -> url
SELECT url FROM "prj[*IDPROJET*]".src_urldet
WHERE id = (SELECT min(idp) FROM "prj[*IDPROJET*]".res_notoanap WHERE idr = [*IDRAPPORT*] AND et = 'F')
