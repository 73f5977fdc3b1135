-- IDP entier, IDA entier, IDR entier
DELETE FROM commun.tache WHERE idpr = [*IDP*] AND idpro = [*IDA*]
