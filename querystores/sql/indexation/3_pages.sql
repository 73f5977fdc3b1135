-- IDPROJ entier, IDRAPPORT entier -> idurl, idor, page, url
-- After a site's move some engines still name its pages by http.
SELECT L.idurl, L.idor, min(L.urldet) OVER noms AS page, max(P.url COLLATE "C") OVER noms AS url
FROM "prj[*IDPROJ*]".res_pres L JOIN "prj[*IDPROJ*]".src_pres P ON P.id = L.urldet
WHERE L.idrapport = [*IDRAPPORT*]
WINDOW noms AS (PARTITION BY L.idurl, replace(P.url, 'https://', 'http://') COLLATE "C") ORDER BY L.idurl, page
