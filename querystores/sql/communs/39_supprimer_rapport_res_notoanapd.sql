-- IDP entier, IDA entier, IDR entier
DELETE FROM "prj[*IDP*]".res_notoanapd WHERE idr = [*IDR*]
