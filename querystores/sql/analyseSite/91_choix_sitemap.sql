-- IDPROJ entier, IDANA entier -> noindex, canonique, groupe, url
SELECT noindex, canonique, groupe, url FROM "cr[*IDPROJ*]-[*IDANA*]".sm_filtre
