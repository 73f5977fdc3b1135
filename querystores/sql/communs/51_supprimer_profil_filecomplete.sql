-- IDP entier, IDA entier, IDR entier
DELETE FROM commun.filecomplete WHERE idprojet = [*IDP*] AND idprofil = [*IDA*]
