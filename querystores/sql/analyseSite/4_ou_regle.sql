-- IDPROJ entier, IDANA entier, SITE texte, REGLE texte, TYPE entier -> fragment {SELECT 1 FROM "cr[*IDPROJ*]-[*IDANA*]".page P WHERE false ...}
 OR commun.regleurl([*SITE*] || P.url, [*REGLE*], [*TYPE*])
