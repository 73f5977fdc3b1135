-- IDPROJ entier, IDANA entier -> filtre
SELECT filtre FROM "cr[*IDPROJ*]-[*IDANA*]".sm_filtreurl WHERE filtre <> ''
