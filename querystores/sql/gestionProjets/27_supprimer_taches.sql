-- ID entier
DELETE FROM commun.tache WHERE idpr = [*ID*];
DELETE FROM commun.livraison WHERE idprojet = [*ID*];
DELETE FROM commun.parametredate WHERE idp = [*ID*]
