-- IDP entier, IDA entier, IDR entier
DELETE FROM "prj[*IDP*]".res_noto WHERE idrapport = [*IDR*]
