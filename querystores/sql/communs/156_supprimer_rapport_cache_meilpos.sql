-- IDP entier, IDA entier, IDR entier
DELETE FROM "prj[*IDP*]".cache_meilpos WHERE idrapport = [*IDR*]
