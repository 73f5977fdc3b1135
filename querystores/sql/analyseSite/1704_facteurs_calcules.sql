-- IDPROJ entier, IDANA entier, ETATS brut {SELECT 1} -> fait
SELECT NOT EXISTS (SELECT FROM "cr[*IDPROJ*]-[*IDANA*]".page WHERE etat <> 0 AND nbfacbloq IS NULL) AS fait
