-- IDPROJ entier, IDRAP entier -> date, id
SELECT R.date, R.id FROM "prj[*IDPROJ*]".rapports R JOIN "prj[*IDPROJ*]".rapports A ON A.id = [*IDRAP*] AND A.idprofil = R.idprofil
WHERE R.etat = 'F' AND R.id < A.id ORDER BY R.id DESC
