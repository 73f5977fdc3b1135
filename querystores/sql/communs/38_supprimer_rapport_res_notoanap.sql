-- IDP entier, IDA entier, IDR entier
DELETE FROM "prj[*IDP*]".res_notoanap WHERE idr = [*IDR*]
