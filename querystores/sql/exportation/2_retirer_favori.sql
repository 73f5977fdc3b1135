-- IDP entier, IDU entier
DELETE FROM commun.exp_favori WHERE idp = [*IDP*] AND idu = [*IDU*]
