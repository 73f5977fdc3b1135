-- IDPROJ entier, IDANA entier -> url
SELECT url FROM "cr[*IDPROJ*]-[*IDANA*]".page WHERE etat <> 0 AND datelue IS NOT NULL
ORDER BY datelue DESC, idp DESC LIMIT 5
