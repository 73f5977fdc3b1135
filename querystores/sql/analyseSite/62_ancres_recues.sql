-- IDPROJ entier, IDANA entier, IDP entier -> texte, nb, LRL
SELECT L.texte, coalesce(sum(L.nb), 0) AS nb, coalesce(sum(S.lr::float8 / nullif(S.nbls, 0)), 0) AS LRL
FROM "cr[*IDPROJ*]-[*IDANA*]".link L JOIN "cr[*IDPROJ*]-[*IDANA*]".page S ON S.idp = L.ids
WHERE L.idd = [*IDP*] AND L.texte <> '' GROUP BY L.texte ORDER BY 2 DESC, 1
