-- ID entier, IDPROJET entier
UPDATE "prj[*IDPROJET*]".profils SET programmation = '' WHERE id = [*ID*]
