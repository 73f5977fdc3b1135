-- IDP entier, IDA entier, IDR entier
DELETE FROM "prj[*IDP*]".res_leadtmp WHERE idrapport = [*IDR*]
