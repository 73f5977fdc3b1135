-- IDPROJ entier, IDRAP entier, IDOR entier, IDMC entier, IDGMC entier, DOMAINES entiers, GROUPES entiers -> fragment {SELECT 1 FROM (...) R}
SELECT coalesce(-G.idgs, L.url) AS idrgp, L.url, L.urldet,
       W.ponderation::bigint * coalesce(O.score, 100) * greatest(coalesce(M.score, 100), 0) AS score
FROM "prj[*IDPROJ*]".res_lead L
JOIN commun."position" W ON W."position" = L."position"
LEFT JOIN commun.orlisting O ON O.id = L.idor
LEFT JOIN "prj[*IDPROJ*]".mc M ON M.id = L.idmc
LEFT JOIN unnest([*DOMAINES*], [*GROUPES*]) AS G (idurl, idgs) ON G.idurl = L.url
WHERE L.idrapport = [*IDRAP*] AND ([*IDOR*] < 0 OR L.idor = [*IDOR*]) AND ([*IDMC*] < 0 OR L.idmc = [*IDMC*])
  AND ([*IDGMC*] < 0 OR L.idmc IN (SELECT idmc FROM "prj[*IDPROJ*]".groupemc_detail WHERE idg = [*IDGMC*]))
