-- IDPROJ entier, IDANA entier -> filtre, page
SELECT filtre, page FROM "cr[*IDPROJ*]-[*IDANA*]".sm_filtreurl WHERE filtre <> '' ORDER BY rang
