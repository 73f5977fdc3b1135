-- IDPROJ entier, IDANA entier, IDP entier, NOF booleen, MOTIF texte, LIMIT entier, OFFS entier -> idp, urlD, texte, nb, etat
SELECT P.idp, P.url AS urlD, L.texte, L.nb, P.etat
FROM "cr[*IDPROJ*]-[*IDANA*]".link L JOIN "cr[*IDPROJ*]-[*IDANA*]".page P ON P.idp = L.ids
WHERE L.idd = [*IDP*] AND coalesce(L.nof, false) = [*NOF*] AND P.url ~ [*MOTIF*]
ORDER BY P.idp LIMIT [*LIMIT*] OFFSET [*OFFS*]
