-- IDPROJ entier, IDANA entier -> idgroupe
SELECT idgroupe FROM "cr[*IDPROJ*]-[*IDANA*]".sm_filtregroupes
