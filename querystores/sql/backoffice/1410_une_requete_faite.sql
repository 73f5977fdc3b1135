-- IDPROJET entier, IDRAPPORT entier -> idu
SELECT idu FROM "prj[*IDPROJET*]".reqlisting WHERE idr = [*IDRAPPORT*] AND etat = 'FI' LIMIT 1
