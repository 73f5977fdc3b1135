-- IDP entier, IDA entier, IDR entier
DELETE FROM "prj[*IDP*]".res_prestmp WHERE idrapport = [*IDR*]
