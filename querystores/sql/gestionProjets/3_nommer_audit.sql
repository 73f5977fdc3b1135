-- IPD entier, IDA entier, NOM texte
UPDATE "prj[*IPD*]".profils SET nom = commun.chiffre([*NOM*], [*CLE*]), modification = current_date, motscles = 0, ors = 0
WHERE id = [*IDA*]
