-- IDP entier, IDA entier, IDR entier
DELETE FROM "prj[*IDP*]".res_notoprsite WHERE idr = [*IDR*]
