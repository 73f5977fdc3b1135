-- IDPROJET entier, IDRAPPORT entier -> idurl, nomdomaineD
SELECT R.idurl, commun.clair(U.nomdomaine, [*CLE*]) AS nomdomaineD
FROM "prj[*IDPROJET*]".rapport_url R JOIN "prj[*IDPROJET*]".url U ON U.id = R.idurl
WHERE R.idrapport = [*IDRAPPORT*] ORDER BY coalesce(U.propr, false) DESC, R.idurl
