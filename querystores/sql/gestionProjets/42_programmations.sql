-- IDPRJ entier -> programmation, id
SELECT programmation, id FROM "prj[*IDPRJ*]".profils ORDER BY id
