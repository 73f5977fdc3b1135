-- IDP entier, IDA entier, IDR entier
DELETE FROM "prj[*IDP*]".cache_scores WHERE idrapport = [*IDR*]
