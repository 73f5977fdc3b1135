-- IPD entier, IDA entier -> nomD
SELECT commun.clair(nom, [*CLE*]) AS nomD FROM "prj[*IPD*]".profils WHERE id = [*IDA*]
