-- NOM texte, IDP entier, IDA entier, IDR entier -> dateh
SELECT dateh FROM commun.parametredate
WHERE nom = [*NOM*] AND idp = [*IDP*] AND ida = [*IDA*] AND idr = [*IDR*]
