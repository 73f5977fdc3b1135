-- IDPROJ entier, IDANA entier, CHEMIN texte, CHEMINSANS texte -> repertoir, nb
-- A "/" in the query of an address makes no directory.
SELECT split_part(reste, '/', 1) || '/' AS repertoir, count(*) AS nb
FROM (SELECT split_part(substr(url, length([*CHEMIN*]) + 1), '?', 1) AS reste
      FROM "cr[*IDPROJ*]-[*IDANA*]".page WHERE etat <> 0 AND starts_with(url, [*CHEMIN*])) P
WHERE strpos(reste, '/') > 0 GROUP BY 1 ORDER BY 2 DESC, 1
