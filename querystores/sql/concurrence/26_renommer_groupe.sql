-- NUMPRJ entier, IDGS entier, NOM texte
UPDATE "prj[*NUMPRJ*]".groupesite SET nom = [*NOM*] WHERE idgs = [*IDGS*]
