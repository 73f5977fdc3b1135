-- IDPROJET entier, IDPROFIL entier -> typ, nomD
SELECT typ::text, commun.clair(nom, [*CLE*]) AS nomD FROM "prj[*IDPROJET*]".profils WHERE id = [*IDPROFIL*]
