-- IDPROJET entier, TYP texte -> id
INSERT INTO "prj[*IDPROJET*]".profils (typ, nbr, variation, motscles, ors, modification)
VALUES ([*TYP*], 0, 0, 0, 0, current_date) RETURNING id
