-- IDP entier, IDA entier, IDG entier
DELETE FROM "cr[*IDP*]-[*IDA*]".cache_contenu WHERE idgroup = [*IDG*]
