-- PROGRAMMATION texte, ID entier, IDPROJET entier
-- Another schedule starts from now.
UPDATE "prj[*IDPROJET*]".profils SET programmation = [*PROGRAMMATION*], prochain = NULL WHERE id = [*ID*]
