-- IDPROJ entier, IDRAP entier -> id, date
SELECT P.id, P.date FROM "prj[*IDPROJ*]".rapports R
JOIN "prj[*IDPROJ*]".rapports P ON P.idprofil = R.idprofil AND P.etat = 'F' AND P.id < R.id
WHERE R.id = [*IDRAP*] ORDER BY P.id DESC
