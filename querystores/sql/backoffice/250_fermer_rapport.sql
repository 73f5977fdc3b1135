-- IDPROJET entier, IDRAPPORT entier
UPDATE "prj[*IDPROJET*]".rapports SET etat = 'F' WHERE id = [*IDRAPPORT*]
