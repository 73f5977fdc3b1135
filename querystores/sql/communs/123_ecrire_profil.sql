-- NOM texte, ID entier, IDPROJET entier, ADS brut {,timer=1,profondeur=30}
UPDATE "prj[*IDPROJET*]".profils SET nom = commun.chiffre([*NOM*], [*CLE*]), modification = current_date [*ADS*]
WHERE id = [*ID*]
