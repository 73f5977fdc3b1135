-- IDPROJET entier, IDRAPPORT entier
DELETE FROM "prj[*IDPROJET*]".rapports WHERE id = [*IDRAPPORT*]
