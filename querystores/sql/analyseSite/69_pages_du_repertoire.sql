-- IDPROJ entier, IDANA entier, CHEMIN texte, CHEMINSANS texte -> idp, urlD, netoyer, etat
SELECT idp, url AS urlD, substr(url, length([*CHEMIN*]) + 1) AS netoyer, etat FROM "cr[*IDPROJ*]-[*IDANA*]".page
WHERE etat <> 0 AND (starts_with(url, [*CHEMIN*]) OR url = [*CHEMINSANS*])
  AND strpos(split_part(substr(url, length([*CHEMIN*]) + 1), '?', 1), '/') = 0
ORDER BY url COLLATE "C", idp
