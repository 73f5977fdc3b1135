-- IDPROJET entier, IDRAPPORT entier, IDORS entiers
UPDATE "prj[*IDPROJET*]".reqlisting SET etat = 'ER'
WHERE idr = [*IDRAPPORT*] AND etat = 'AT' AND idor = ANY ([*IDORS*])
