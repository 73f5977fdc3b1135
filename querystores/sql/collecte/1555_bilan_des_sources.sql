-- IDPROJET entier, IDRAPPORT entier -> repondu, echoue, apages
SELECT EXISTS (SELECT FROM "prj[*IDPROJET*]".reqinfo WHERE idr = [*IDRAPPORT*]) AS repondu,
       EXISTS (SELECT FROM "prj[*IDPROJET*]".reqlisting WHERE idr = [*IDRAPPORT*] AND etat = 'ER') AS echoue,
       EXISTS (SELECT FROM "prj[*IDPROJET*]".res_notoanap WHERE idr = [*IDRAPPORT*]) AS apages
