-- IDPROJET entier, IDRAPPORT entier
UPDATE "prj[*IDPROJET*]".res_notoanap SET pr = -1 WHERE idr = [*IDRAPPORT*] AND pr = -2;
UPDATE "prj[*IDPROJET*]".res_notoprsite SET pr = -1 WHERE idr = [*IDRAPPORT*] AND pr = -2;
UPDATE "prj[*IDPROJET*]".rapport_url SET pr = -1 WHERE idrapport = [*IDRAPPORT*] AND pr = -2
