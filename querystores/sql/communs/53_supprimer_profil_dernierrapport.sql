-- IDP entier, IDA entier, IDR entier
DELETE FROM commun.dernierrapport WHERE idprojet = [*IDP*] AND idana = [*IDA*]
