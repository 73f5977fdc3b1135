-- IDPROJ entier, IDANA entier -> urlD, lr, prof, noindex, noncanonique
SELECT url AS urlD, lr, prof, noindex, noncanonique FROM "cr[*IDPROJ*]-[*IDANA*]".page
WHERE etat = 200 ORDER BY coalesce(lr, 0) DESC, idp
