-- IDPROJ entier, IDPROF entier, DATED date -> id, date
SELECT id, date FROM "prj[*IDPROJ*]".rapports
WHERE idprofil = [*IDPROF*] AND etat = 'F' AND date >= [*DATED*] ORDER BY date, id
