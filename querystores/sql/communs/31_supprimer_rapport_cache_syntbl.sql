-- IDP entier, IDA entier, IDR entier
DELETE FROM "prj[*IDP*]".cache_syntbl WHERE idrapport = [*IDR*]
