-- IDP entier, IDA entier -> profiloption
SELECT profiloption FROM "prj[*IDP*]".profils WHERE id = [*IDA*]
