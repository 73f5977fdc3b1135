-- IDPROJ entier, IDPROF entier, IDRAP entier, DATED date -> id, date, prof
-- Up to that one; -1: all.
SELECT id, date, prof FROM "prj[*IDPROJ*]".rapports
WHERE idprofil = [*IDPROF*] AND etat = 'F' AND date >= [*DATED*]
  AND ([*IDRAP*] = -1 OR id <= [*IDRAP*]) ORDER BY date, id
