-- IDP entier, IDA entier, AUTO booleen
UPDATE "prj[*IDP*]".profils SET ponderationmcauto = [*AUTO*]::integer WHERE id = [*IDA*]
