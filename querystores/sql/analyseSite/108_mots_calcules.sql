-- IDPROJ entier, IDANA entier, IDG entier -> fait
SELECT EXISTS (SELECT FROM "cr[*IDPROJ*]-[*IDANA*]".cache_contenu WHERE idgroup = [*IDG*]) AS fait
