-- NUMPRJ entier, IDRAP entier -> id, nomdomaine
SELECT id, nomdomaine FROM "prj[*NUMPRJ*]".src_urldom
WHERE id IN (SELECT url FROM "prj[*NUMPRJ*]".res_lead WHERE idrapport = [*IDRAP*]) ORDER BY nomdomaine
