-- IDP entier, IDA entier, IDR entier
DELETE FROM "prj[*IDP*]".rapport_mc WHERE idrapport = [*IDR*]
