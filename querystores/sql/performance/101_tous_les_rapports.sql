-- IDPROJ entier, IDPROF entier -> id, date
SELECT id, date FROM "prj[*IDPROJ*]".rapports
WHERE idprofil = [*IDPROF*] AND etat = 'F' ORDER BY date, id
