-- ID entier
DELETE FROM commun.filecomplete WHERE idprojet = [*ID*]
