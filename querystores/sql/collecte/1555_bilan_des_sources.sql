-- IDPROJET entier, IDRAPPORT entier -> repondu, echoue
SELECT EXISTS (SELECT FROM "prj[*IDPROJET*]".reqinfo WHERE idr = [*IDRAPPORT*]) AS repondu,
       EXISTS (SELECT FROM "prj[*IDPROJET*]".reqlisting WHERE idr = [*IDRAPPORT*] AND etat = 'ER') AS echoue
