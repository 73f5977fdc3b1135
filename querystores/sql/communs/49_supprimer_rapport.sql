-- IDP entier, IDA entier, IDR entier
WITH d AS (DELETE FROM commun.parametredate WHERE idp = [*IDP*] AND idr = [*IDR*])
DELETE FROM "prj[*IDP*]".rapports WHERE id = [*IDR*]
