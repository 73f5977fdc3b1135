-- IDPROJET entier, ID entier -> id, mcD
SELECT M.id, commun.clair(M.mc, [*CLE*]) AS mcD
FROM "prj[*IDPROJET*]".profil_mc P JOIN "prj[*IDPROJET*]".mc M ON M.id = P.idmc WHERE P.idprofil = [*ID*] ORDER BY M.id
