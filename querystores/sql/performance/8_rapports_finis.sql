-- IDPROJ entier, IDPROFIL entier, IDRAPPORT entier -> id
SELECT id FROM "prj[*IDPROJ*]".rapports WHERE idprofil = [*IDPROFIL*] AND etat = 'F' ORDER BY date DESC, id DESC
