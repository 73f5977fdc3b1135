-- ID entier, IDPROJET entier -> programmation
SELECT programmation FROM "prj[*IDPROJET*]".profils WHERE id = [*ID*]
