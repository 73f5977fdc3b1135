-- ID entier
DELETE FROM commun.filecomplete WHERE idprojet = [*ID*];
UPDATE "prj[*ID*]".profils SET prochain = NULL
