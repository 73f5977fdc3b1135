-- IDPROJ entier, IDRAP entier -> date, idprofil
SELECT date, idprofil FROM "prj[*IDPROJ*]".rapports WHERE id = [*IDRAP*]
