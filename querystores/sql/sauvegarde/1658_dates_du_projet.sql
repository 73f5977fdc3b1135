-- IDP entier -> nom, ida, idr, dateh
SELECT nom, ida, idr, dateh FROM commun.parametredate WHERE idp = [*IDP*] AND dateh IS NOT NULL ORDER BY 1, 2, 3
