-- IDP entier, IDA entier, IDU entier
UPDATE "prj[*IDP*]".profils SET idpexportation = [*IDP*], iduexportation = [*IDU*] WHERE id = [*IDA*]
