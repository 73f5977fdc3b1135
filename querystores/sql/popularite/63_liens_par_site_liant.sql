-- IDPROJ entier, IDRAP entier -> id, nomdomaine, idsdest, nb
SELECT D.id, D.nomdomaine, L.idsdest, L.nb
FROM (SELECT ids, idsdest, count(*) AS nb FROM "prj[*IDPROJ*]".res_notoanapd WHERE idr = [*IDRAP*] GROUP BY 1, 2) L
JOIN "prj[*IDPROJ*]".src_urldom D ON D.id = L.ids
ORDER BY regexp_replace(D.nomdomaine, '^https?://', ''), D.id
