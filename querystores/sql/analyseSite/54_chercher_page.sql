-- IDPROJ entier, IDANA entier, URL texte, URL2 texte -> idp
SELECT idp FROM "cr[*IDPROJ*]-[*IDANA*]".page WHERE url IN ([*URL*], [*URL2*])
ORDER BY url = [*URL*] DESC, idp LIMIT 1
