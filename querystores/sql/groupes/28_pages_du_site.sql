-- NUMPRJ entier -> urldet
WITH site AS (SELECT id FROM "prj[*NUMPRJ*]".url ORDER BY coalesce(propr, false) DESC, id LIMIT 1)
SELECT urldet FROM "prj[*NUMPRJ*]".res_pos WHERE idurl = (SELECT id FROM site) GROUP BY 1
UNION SELECT S.url FROM "prj[*NUMPRJ*]".res_pres R JOIN "prj[*NUMPRJ*]".src_pres S ON S.id = R.urldet
WHERE R.idurl = (SELECT id FROM site) GROUP BY 1
