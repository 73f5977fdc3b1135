-- ID entier
DELETE FROM commun.dernierrapport WHERE idprojet = [*ID*]
