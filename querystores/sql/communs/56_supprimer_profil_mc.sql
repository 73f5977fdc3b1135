-- IDP entier, IDA entier, IDR entier
DELETE FROM "prj[*IDP*]".profil_mc WHERE idprofil = [*IDA*]
