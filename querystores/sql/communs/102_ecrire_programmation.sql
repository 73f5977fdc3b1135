-- PROGRAMMATION texte, ID entier, IDPROJET entier
UPDATE "prj[*IDPROJET*]".profils SET programmation = [*PROGRAMMATION*] WHERE id = [*ID*]
