-- IDPROJ entier, IDANA entier, ANCRE texte, TYPE brut {idd}, MOTIF texte, LIMIT entier, OFFS entier -> idp, urlD, LRL, etat
SELECT P.idp, P.url AS urlD, coalesce(sum(S.lr::float8 / nullif(S.nbls, 0)), 0) AS LRL, P.etat
FROM "cr[*IDPROJ*]-[*IDANA*]".link L JOIN "cr[*IDPROJ*]-[*IDANA*]".page S ON S.idp = L.ids
JOIN "cr[*IDPROJ*]-[*IDANA*]".page P ON P.idp = L.[*TYPE*]
WHERE L.texte = [*ANCRE*] AND P.url ~ [*MOTIF*]
GROUP BY P.idp, P.url, P.etat ORDER BY 3 DESC, 1 LIMIT [*LIMIT*] OFFSET [*OFFS*]
