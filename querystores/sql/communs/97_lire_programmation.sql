-- ID entier, IDPROJET entier -> programmation, prochain, dernier
SELECT programmation, prochain, dernier FROM "prj[*IDPROJET*]".profils WHERE id = [*ID*]
