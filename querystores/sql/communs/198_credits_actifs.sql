-- IDP entier, IDA entier -> vjxactif
SELECT coalesce(vjxactif, false) AS vjxactif FROM "prj[*IDP*]".profils WHERE id = [*IDA*]
