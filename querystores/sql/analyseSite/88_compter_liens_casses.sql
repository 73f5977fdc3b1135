-- IDPROJ entier, IDANA entier -> nb
SELECT count(*) AS nb FROM "cr[*IDPROJ*]-[*IDANA*]".link L
JOIN "cr[*IDPROJ*]-[*IDANA*]".page P ON P.idp = L.idd WHERE P.etat >= 400
