-- NOM texte, ID entier, IDPROJET entier, ADS brut {,timer=1,profondeur=30}
WITH accueil AS (UPDATE commun.dernierrapport SET nomana = commun.chiffre([*NOM*], [*CLE*])
                 WHERE idprojet = [*IDPROJET*] AND idana = [*ID*])
UPDATE "prj[*IDPROJET*]".profils SET nom = commun.chiffre([*NOM*], [*CLE*]), modification = current_date [*ADS*]
WHERE id = [*ID*]
