-- IDP entier, IDR entier -> idprofil
SELECT idprofil FROM "prj[*IDP*]".rapports WHERE id = [*IDR*]
