-- IDPROJ entier, IDANA entier -> liens, nofollow, pages, ancres
SELECT sum(nb) AS liens, sum(nb) FILTER (WHERE nof) AS nofollow,
  (SELECT count(*) FROM "cr[*IDPROJ*]-[*IDANA*]".page WHERE etat <> 0) AS pages, count(DISTINCT texte) FILTER (WHERE texte <> '') AS ancres
FROM (SELECT texte COLLATE "C", nof, sum(nb) AS nb FROM "cr[*IDPROJ*]-[*IDANA*]".link GROUP BY 1, 2) L
