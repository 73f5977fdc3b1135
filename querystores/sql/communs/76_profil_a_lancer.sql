-- IDPROJET entier, IDPROFIL entier -> typ, envoimail
SELECT typ::text, coalesce(envoimail, false) AS envoimail FROM "prj[*IDPROJET*]".profils WHERE id = [*IDPROFIL*]
