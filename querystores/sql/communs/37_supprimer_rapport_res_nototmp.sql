-- IDP entier, IDA entier, IDR entier
DELETE FROM "prj[*IDP*]".res_nototmp WHERE idrapport = [*IDR*]
