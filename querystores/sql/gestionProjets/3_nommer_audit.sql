-- IPD entier, IDA entier, NOM texte
WITH accueil AS (UPDATE commun.dernierrapport SET nomana = commun.chiffre([*NOM*], [*CLE*])
                 WHERE idprojet = [*IPD*] AND idana = [*IDA*])
UPDATE "prj[*IPD*]".profils SET nom = commun.chiffre([*NOM*], [*CLE*]), modification = current_date, motscles = 0, ors = 0
WHERE id = [*IDA*]
