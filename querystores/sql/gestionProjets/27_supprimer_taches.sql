-- ID entier
DELETE FROM commun.tache WHERE idpr = [*ID*];
DELETE FROM commun.parametredate WHERE idp = [*ID*]
