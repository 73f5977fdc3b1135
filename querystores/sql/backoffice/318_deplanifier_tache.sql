-- IDP entier, IDA entier
DELETE FROM commun.filecomplete WHERE idprojet = [*IDP*] AND idprofil = [*IDA*]
