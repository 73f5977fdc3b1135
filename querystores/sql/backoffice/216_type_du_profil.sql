-- IDPROJET entier, IDPROFIL entier -> typ
SELECT typ::text FROM "prj[*IDPROJET*]".profils WHERE id = [*IDPROFIL*]
