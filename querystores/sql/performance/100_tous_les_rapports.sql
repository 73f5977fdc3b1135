-- IDPROJ entier, IDPROF entier -> id, date, prof
SELECT id, date, prof FROM "prj[*IDPROJ*]".rapports
WHERE idprofil = [*IDPROF*] AND etat = 'F' ORDER BY date, id
