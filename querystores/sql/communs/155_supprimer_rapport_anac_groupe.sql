-- IDP entier, IDA entier, IDR entier
DELETE FROM "prj[*IDP*]".anac_groupe WHERE idrapport = [*IDR*]
