-- IDP entier, IDA entier, IDR entier
DELETE FROM "prj[*IDP*]".anac_pages WHERE idrapport = [*IDR*]
