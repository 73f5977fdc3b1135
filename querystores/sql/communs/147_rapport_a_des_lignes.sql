-- NUMPRJ entier, IDR entier -> existe
SELECT 1 AS existe
FROM "prj[*NUMPRJ*]".rapports R JOIN "prj[*NUMPRJ*]".profils P ON P.id = R.idprofil
WHERE R.id = [*IDR*] AND (P.typ = 'ANS'
  OR EXISTS (SELECT FROM "prj[*NUMPRJ*]".res_pos WHERE idrapport = R.id)
  OR EXISTS (SELECT FROM "prj[*NUMPRJ*]".res_lead WHERE idrapport = R.id)
  OR EXISTS (SELECT FROM "prj[*NUMPRJ*]".res_notoanapd WHERE idr = R.id)
  OR EXISTS (SELECT FROM "prj[*NUMPRJ*]".reqinfo WHERE idr = R.id)
  OR EXISTS (SELECT FROM "prj[*NUMPRJ*]".res_pres WHERE idrapport = R.id))
