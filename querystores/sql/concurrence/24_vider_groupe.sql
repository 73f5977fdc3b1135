-- NUMPRJ entier, IDGS entier
DELETE FROM "prj[*NUMPRJ*]".groupesite_detail WHERE idgs = [*IDGS*]
