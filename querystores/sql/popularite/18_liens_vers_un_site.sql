-- IDPROJ entier, IDRAP entier, IDURL entier, MARQUE brut {L.gagner}, GROUPE brut {L.ids}, FILTRE texte -> nomdomaine, url, pr, LJ, urldestdet, ancre
SELECT D.nomdomaine, U.url, coalesce(P.pr, -2) AS pr, commun.linkjuice(P.pr, P.nbl) AS LJ, L.urldestdet, L.ancre
FROM "prj[*IDPROJ*]".res_notoanapd L
JOIN "prj[*IDPROJ*]".src_urldom D ON D.id = L.ids
JOIN "prj[*IDPROJ*]".src_urldet U ON U.id = L.idp
LEFT JOIN "prj[*IDPROJ*]".res_notoanap P ON P.idr = L.idr AND P.idp = L.idp
WHERE L.idr = [*IDRAP*] AND L.idsdest = [*IDURL*] AND [*MARQUE*] AND ([*GROUPE*])::text = [*FILTRE*]
ORDER BY 3 DESC, L.idu
