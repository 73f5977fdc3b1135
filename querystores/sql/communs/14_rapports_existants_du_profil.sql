-- IDPROJ entier, IDPROFIL entier -> id
SELECT id FROM "prj[*IDPROJ*]".rapports WHERE idprofil = [*IDPROFIL*] ORDER BY id DESC
