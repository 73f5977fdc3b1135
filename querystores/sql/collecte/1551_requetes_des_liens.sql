-- IDPROJET entier, IDRAPPORT entier -> idu, idor, nomdomaineD
SELECT R.idu, R.idor, commun.clair(U.nomdomaine, [*CLE*]) AS nomdomaineD
FROM "prj[*IDPROJET*]".reqlisting R LEFT JOIN "prj[*IDPROJET*]".url U ON U.id = R.idurl
WHERE R.idr = [*IDRAPPORT*] AND R.etat = 'AT' ORDER BY R.idu
