-- IDP entier, IDA entier, IDR entier
DELETE FROM "prj[*IDP*]".rapport_or WHERE idrapport = [*IDR*]
