-- IDPROJ entier, IDRAPPORT entier -> idurl, idor, urldet, url
SELECT L.idurl, L.idor, L.urldet, P.url FROM "prj[*IDPROJ*]".res_pres L JOIN "prj[*IDPROJ*]".src_pres P ON P.id = L.urldet
WHERE L.idrapport = [*IDRAPPORT*] ORDER BY L.idurl, L.urldet
