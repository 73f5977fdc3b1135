-- IDPROJET entier, IDRAPPORT entier
INSERT INTO "prj[*IDPROJET*]".src_pres (url)
SELECT DISTINCT urldet FROM "prj[*IDPROJET*]".res_prestmp WHERE idrapport = [*IDRAPPORT*] ON CONFLICT DO NOTHING;
DELETE FROM "prj[*IDPROJET*]".res_pres WHERE idrapport = [*IDRAPPORT*];
INSERT INTO "prj[*IDPROJET*]".res_pres (idrapport, idor, idurl, urldet)
SELECT DISTINCT T.idrapport, T.idor, T.idurl, P.id
FROM "prj[*IDPROJET*]".res_prestmp T JOIN "prj[*IDPROJET*]".src_pres P ON md5(P.url) = md5(T.urldet)
WHERE T.idrapport = [*IDRAPPORT*]
