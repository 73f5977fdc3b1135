-- IDP entier, IDA entier
UPDATE "prj[*IDP*]".profils
SET nbr = (SELECT count(*) FROM "prj[*IDP*]".rapports WHERE idprofil = [*IDA*] AND etat = 'F') WHERE id = [*IDA*]
