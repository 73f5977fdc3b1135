-- IDPROJET entier, IDRAPPORT entier
UPDATE "prj[*IDPROJET*]".reqlisting SET etat = 'AT' WHERE idr = [*IDRAPPORT*] AND etat = 'ER'
