-- IDPROJET entier, ID entier -> id, nomdomaineD, propr
SELECT U.id, commun.clair(U.nomdomaine, [*CLE*]) AS nomdomaineD, coalesce(U.propr, false) AS propr
FROM "prj[*IDPROJET*]".profil_url P JOIN "prj[*IDPROJET*]".url U ON U.id = P.idurl
WHERE P.idprofil = [*ID*] ORDER BY 3 DESC, U.id
