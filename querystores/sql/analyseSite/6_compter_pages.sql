-- IDPROJ entier, IDANA entier, COND brut {AND true}, MOTIF texte, ORDBY brut {lr}, LIMIT entier, OFFS entier -> nb, sansFacteurs
SELECT count(*) AS nb, count(*) FILTER (WHERE P.nbfacbloq IS NULL) AS sansFacteurs
FROM "cr[*IDPROJ*]-[*IDANA*]".page P WHERE P.etat <> 0 AND P.url ~ [*MOTIF*] [*COND*]
