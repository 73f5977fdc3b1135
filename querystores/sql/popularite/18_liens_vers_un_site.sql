-- IDPROJ entier, IDRAP entier, IDURL entier, MARQUE brut {L.gagner}, GROUPE brut {L.ids}, FILTRE texte -> idu, url, ids, nomdomaine, idp, urldestdet, ancre, pr, LJ
SELECT L.idu, U.url, L.ids, D.nomdomaine, L.idp, L.urldestdet, L.ancre, coalesce(P.pr, -2) AS pr,
       commun.linkjuice(P.pr, P.nbl) AS LJ
FROM "prj[*IDPROJ*]".res_notoanapd L
JOIN "prj[*IDPROJ*]".src_urldom D ON D.id = L.ids
JOIN "prj[*IDPROJ*]".src_urldet U ON U.id = L.idp
LEFT JOIN "prj[*IDPROJ*]".res_notoanap P ON P.idr = L.idr AND P.idp = L.idp
WHERE L.idr = [*IDRAP*] AND L.idsdest = [*IDURL*] AND [*MARQUE*] AND ([*GROUPE*])::text = [*FILTRE*]
ORDER BY 8 DESC, L.idu
