-- IDPROJ entier, IDPROFIL entier, IDRAPPORT entier -> id
SELECT id FROM "prj[*IDPROJ*]".rapports WHERE idprofil = [*IDPROFIL*] AND id = [*IDRAPPORT*] AND etat = 'F'
