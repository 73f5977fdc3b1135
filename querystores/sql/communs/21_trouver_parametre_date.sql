-- NOM texte, IDP entier, IDA entier, IDR entier -> existe
SELECT 1 AS existe FROM commun.parametredate
WHERE nom = [*NOM*] AND idp = [*IDP*] AND ida = [*IDA*] AND idr = [*IDR*]
