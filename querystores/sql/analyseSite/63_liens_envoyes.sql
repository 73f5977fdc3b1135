-- IDPROJ entier, IDANA entier, IDP entier -> idp, urlD, texte, nb, nof, etat
SELECT P.idp, P.url AS urlD, L.texte, L.nb, L.nof, P.etat
FROM "cr[*IDPROJ*]-[*IDANA*]".link L JOIN "cr[*IDPROJ*]-[*IDANA*]".page P ON P.idp = L.idd
WHERE L.ids = [*IDP*] ORDER BY P.idp
