-- IDPROJ entier, IDPROF entier -> date, prof, etat, id
SELECT date, prof, etat::text, id FROM "prj[*IDPROJ*]".rapports WHERE idprofil = [*IDPROF*] ORDER BY id DESC
