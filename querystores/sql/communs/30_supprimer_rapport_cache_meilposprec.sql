-- IDP entier, IDA entier, IDR entier
DELETE FROM "prj[*IDP*]".cache_meilposprec WHERE idrapport = [*IDR*]
