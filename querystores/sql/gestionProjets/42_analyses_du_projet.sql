-- IDPRJ entier -> id
SELECT id FROM "prj[*IDPRJ*]".profils ORDER BY id
