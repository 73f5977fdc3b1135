-- IDP entier, IDA entier -> nb
SELECT CASE WHEN vjxactif THEN motscles * ors ELSE 0 END AS nb FROM "prj[*IDP*]".profils WHERE id = [*IDA*]
