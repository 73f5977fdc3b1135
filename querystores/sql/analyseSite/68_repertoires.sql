-- IDPROJ entier, IDANA entier, CHEMIN texte, CHEMINSANS texte -> repertoir, nb, autres, idp, etat
-- A "/" in the query of an address makes no directory. idp, etat: of "/contact/" itself, where no other page is below;
-- autres: the redirects and errors below it.
SELECT split_part(reste, '/', 1) || '/' AS repertoir, count(*) FILTER (WHERE etat < 300) AS nb,
  count(*) FILTER (WHERE etat >= 300 AND NOT seul) AS autres,
  CASE WHEN count(*) FILTER (WHERE etat < 300 AND NOT seul) = 0 THEN min(idp) FILTER (WHERE seul) END AS idp,
  min(etat) FILTER (WHERE seul) AS etat
FROM (SELECT idp, etat, reste, strpos(reste, '/') = length(reste) AS seul
      FROM (SELECT idp, etat, substr(url, length([*CHEMIN*]) + 1) AS reste
            FROM "cr[*IDPROJ*]-[*IDANA*]".page WHERE etat <> 0 AND starts_with(url, [*CHEMIN*])) P) P
WHERE strpos(split_part(reste, '?', 1), '/') > 0 GROUP BY 1 ORDER BY 2 DESC, 1
