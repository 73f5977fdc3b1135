-- IDPROJET entier -> mc, typ, nomProfil
SELECT commun.clair(M.mc, [*CLE*]) AS mc, P.typ::text, commun.clair(P.nom, [*CLE*]) AS nomProfil
FROM "prj[*IDPROJET*]".profils P JOIN "prj[*IDPROJET*]".profil_mc L ON L.idprofil = P.id
JOIN "prj[*IDPROJET*]".mc M ON M.id = L.idmc ORDER BY P.id, M.id
