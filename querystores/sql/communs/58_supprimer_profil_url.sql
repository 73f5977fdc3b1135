-- IDP entier, IDA entier, IDR entier
DELETE FROM "prj[*IDP*]".profil_url WHERE idprofil = [*IDA*]
