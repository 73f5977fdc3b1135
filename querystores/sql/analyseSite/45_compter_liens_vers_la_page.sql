-- IDPROJ entier, IDANA entier, IDP entier, NOF booleen, MOTIF texte, LIMIT entier, OFFS entier -> nb
SELECT count(*) AS nb
FROM "cr[*IDPROJ*]-[*IDANA*]".link L JOIN "cr[*IDPROJ*]-[*IDANA*]".page P ON P.idp = L.ids
WHERE L.idd = [*IDP*] AND coalesce(L.nof, false) = [*NOF*] AND P.url ~ [*MOTIF*]
