-- IDP entier, TYPEP entier -> nb
SELECT count(*) AS nb FROM "prj[*IDP*]".profils WHERE coalesce(ponderationmcauto, 0) = [*TYPEP*]
