-- IDPROJ entier, IDPROF entier, DATED date -> id, date, prof
SELECT id, date, prof FROM "prj[*IDPROJ*]".rapports
WHERE idprofil = [*IDPROF*] AND etat = 'F' AND date >= [*DATED*] ORDER BY date, id
