-- IDP entier, IDA entier, IDR entier
DELETE FROM commun.livraison WHERE idprojet = [*IDP*] AND idprofil = [*IDA*];
DELETE FROM commun.dernierrapport WHERE idprojet = [*IDP*] AND idana = [*IDA*]
