-- IDPROJ entier, IDANA entier, IDP entier -> mc, d, oc
SELECT M.mc, O.d, O.oc FROM "cr[*IDPROJ*]-[*IDANA*]".occmc O JOIN "cr[*IDPROJ*]-[*IDANA*]".mc M USING (idm)
WHERE O.idp = [*IDP*] ORDER BY O.d DESC NULLS LAST, M.mc
