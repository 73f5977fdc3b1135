-- IDP entier, IDA entier, IDR entier -> id
SELECT id FROM "prj[*IDP*]".rapports WHERE idprofil = [*IDA*] ORDER BY id
