-- IDP entier, IDA entier, IDR entier
WITH r AS (DELETE FROM "prj[*IDP*]".rapports WHERE idprofil = [*IDA*])
DELETE FROM "prj[*IDP*]".profils WHERE id = [*IDA*]
