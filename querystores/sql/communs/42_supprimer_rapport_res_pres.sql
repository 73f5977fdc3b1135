-- IDP entier, IDA entier, IDR entier
DELETE FROM "prj[*IDP*]".res_pres WHERE idrapport = [*IDR*]
