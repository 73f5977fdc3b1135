-- IDP entier, IDA entier, IDR entier
DELETE FROM "prj[*IDP*]".reqinfo WHERE idr = [*IDR*]
