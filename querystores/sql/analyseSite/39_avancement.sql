-- IDPROJ entier, IDANA entier -> connues, lues
SELECT count(*) AS connues, count(*) FILTER (WHERE etat <> 0) AS lues FROM "cr[*IDPROJ*]-[*IDANA*]".page
