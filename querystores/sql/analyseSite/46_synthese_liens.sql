-- IDPROJ entier, IDANA entier -> liens, ancres, nofollow, pages
SELECT sum(nbl) AS liens, count(*) FILTER (WHERE ancre <> '') AS ancres,
  (SELECT sum(nb) FROM "cr[*IDPROJ*]-[*IDANA*]".link WHERE nof) AS nofollow,
  (SELECT count(*) FROM "cr[*IDPROJ*]-[*IDANA*]".page WHERE etat BETWEEN 200 AND 299) AS pages
FROM "cr[*IDPROJ*]-[*IDANA*]".cache_liancre
