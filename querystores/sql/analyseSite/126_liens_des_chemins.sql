-- IDPROJ entier, IDANA entier -> ids, idd, prof, texte
SELECT DISTINCT ON (L.idd) L.ids, L.idd, S.prof, L.texte
FROM "cr[*IDPROJ*]-[*IDANA*]".link L JOIN "cr[*IDPROJ*]-[*IDANA*]".page S ON S.idp = L.ids
JOIN "cr[*IDPROJ*]-[*IDANA*]".page D ON D.idp = L.idd
WHERE (D.prof = S.prof + 1 OR (S.prof = D.prof AND S.etat BETWEEN 300 AND 399)) AND D.prof > 0 ORDER BY L.idd, S.prof, L.ids
