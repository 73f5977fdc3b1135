-- IDP entier, TYPEP entier -> nb
-- 1 counts the automatic ones, 0 the others, weighted by hand or by nobody.
SELECT count(*) AS nb FROM "prj[*IDP*]".profils WHERE (coalesce(ponderationmcauto, 0) = 1)::integer = [*TYPEP*]
