-- IDP entier, IDA entier, IDR entier
DELETE FROM "prj[*IDP*]".rapport_url WHERE idrapport = [*IDR*]
