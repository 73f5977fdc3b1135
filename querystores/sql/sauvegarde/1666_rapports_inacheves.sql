-- IDP entier -> id, idprofil
SELECT id, idprofil FROM "prj[*IDP*]".rapports WHERE etat <> 'F'
