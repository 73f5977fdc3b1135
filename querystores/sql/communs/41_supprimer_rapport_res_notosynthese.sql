-- IDP entier, IDA entier, IDR entier
DELETE FROM "prj[*IDP*]".res_notosynthese WHERE idr = [*IDR*]
