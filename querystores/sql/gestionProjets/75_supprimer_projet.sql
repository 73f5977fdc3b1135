-- ID entier
DELETE FROM commun.exp_favori WHERE idp = [*ID*];
DELETE FROM commun.projet WHERE id = [*ID*]
