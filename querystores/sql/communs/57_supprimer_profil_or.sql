-- IDP entier, IDA entier, IDR entier
DELETE FROM "prj[*IDP*]".profil_or WHERE idprofil = [*IDA*]
