-- IDP entier, IDA entier, IDR entier
DELETE FROM "prj[*IDP*]".reqlisting WHERE idr = [*IDR*]
