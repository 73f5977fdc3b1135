-- IDPROJET entier, IDUS entiers
UPDATE "prj[*IDPROJET*]".reqlisting SET etat = 'AT' WHERE idu = ANY ([*IDUS*]) AND etat = 'EC'
