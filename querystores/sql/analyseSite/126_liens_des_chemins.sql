-- IDPROJ entier, IDANA entier -> ids, idd, prof, texte
SELECT DISTINCT ON (L.idd) L.ids, L.idd, S.prof, L.texte
FROM "cr[*IDPROJ*]-[*IDANA*]".link L JOIN "cr[*IDPROJ*]-[*IDANA*]".page S ON S.idp = L.ids
JOIN "cr[*IDPROJ*]-[*IDANA*]".page D ON D.idp = L.idd
WHERE D.prof = S.prof + 1 ORDER BY L.idd, L.ids
