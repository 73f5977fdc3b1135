-- IDPROJ entier, IDANA entier -> urlD, prof
SELECT url AS urlD, prof FROM "cr[*IDPROJ*]-[*IDANA*]".page WHERE etat BETWEEN 200 AND 299
