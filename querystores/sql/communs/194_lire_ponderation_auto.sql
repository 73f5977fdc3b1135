-- IDP entier, IDA entier -> ponderationmcauto
SELECT ponderationmcauto FROM "prj[*IDP*]".profils WHERE id = [*IDA*]
