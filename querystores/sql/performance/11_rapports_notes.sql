-- IDPROJ entier, IDPROFIL entier -> date, id
SELECT date, id FROM "prj[*IDPROJ*]".rapports WHERE idprofil = [*IDPROFIL*] AND etat = 'F' ORDER BY date, id
