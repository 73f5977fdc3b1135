-- IDPROJ entier, IDANA entier, IDG entier, COND brut {AND true} -> fait
SELECT EXISTS (SELECT FROM "cr[*IDPROJ*]-[*IDANA*]".cache_contenu WHERE idgroup = [*IDG*]) AS fait
