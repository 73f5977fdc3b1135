-- IDPROJET entier, ID entier -> nomD, programmation
SELECT commun.clair(nom, [*CLE*]) AS nomD, programmation FROM "prj[*IDPROJET*]".profils WHERE id = [*ID*]
