-- NUMPRJ entier, IDGS entier
DELETE FROM "prj[*NUMPRJ*]".groupesite WHERE idgs = [*IDGS*]
