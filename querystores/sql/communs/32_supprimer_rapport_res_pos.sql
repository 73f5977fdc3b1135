-- IDP entier, IDA entier, IDR entier
DELETE FROM "prj[*IDP*]".res_pos WHERE idrapport = [*IDR*]
