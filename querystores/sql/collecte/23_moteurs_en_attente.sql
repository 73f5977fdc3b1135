-- IDPROJET entier, IDRAPPORT entier -> idor
SELECT DISTINCT idor FROM "prj[*IDPROJET*]".reqlisting WHERE idr = [*IDRAPPORT*] AND etat <> 'FI'
