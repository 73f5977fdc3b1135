-- IDPROJ entier, IDRAP entier -> id, date, fini, calcule
SELECT R.id, R.date, R.etat = 'F' AS fini,
       R.id IN (SELECT idr FROM "prj[*IDPROJ*]".res_notosynthese)
         AND R.id IN (SELECT idrapport FROM "prj[*IDPROJ*]".cache_syntbl)
         OR NOT EXISTS (SELECT FROM "prj[*IDPROJ*]".rapport_url WHERE idrapport = R.id) AS calcule
FROM "prj[*IDPROJ*]".rapports R JOIN "prj[*IDPROJ*]".rapports O ON O.idprofil = R.idprofil
WHERE O.id = [*IDRAP*] AND (R.id = O.id OR R.etat = 'F' AND R.id < O.id)
ORDER BY R.id
