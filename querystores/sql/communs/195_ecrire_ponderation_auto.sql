-- IDP entier, IDA entier, AUTO booleen
UPDATE "prj[*IDP*]".profils SET ponderationmcauto = CASE WHEN [*AUTO*] THEN 1 ELSE 2 END WHERE id = [*IDA*]
