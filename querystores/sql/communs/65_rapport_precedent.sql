-- IDPROJ entier, IDRAP entier, IDPROFIL entier -> id
SELECT id FROM "prj[*IDPROJ*]".rapports
WHERE idprofil = [*IDPROFIL*] AND etat = 'F'
  AND (date, id) < (SELECT date, id FROM "prj[*IDPROJ*]".rapports WHERE id = [*IDRAP*])
ORDER BY date DESC, id DESC LIMIT 1
