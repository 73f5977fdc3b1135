-- IDP entier, IDA entier, IDR entier
DELETE FROM "prj[*IDP*]".res_lead WHERE idrapport = [*IDR*]
