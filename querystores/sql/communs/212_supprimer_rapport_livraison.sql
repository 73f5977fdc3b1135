-- IDP entier, IDA entier, IDR entier
DELETE FROM commun.livraison WHERE idprojet = [*IDP*] AND idrapport = [*IDR*]
