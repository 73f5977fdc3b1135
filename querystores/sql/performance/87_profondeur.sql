-- IDP entier, IDA entier, IDR entier -> prof
SELECT prof FROM "prj[*IDP*]".rapports WHERE idprofil = [*IDA*] AND id = [*IDR*]
