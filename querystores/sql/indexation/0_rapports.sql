-- IDPROJ entier, IDRAPPORT entier -> id, date
-- The one that is asked for, then the finished ones before it.
SELECT P.id, P.date FROM "prj[*IDPROJ*]".rapports R
JOIN "prj[*IDPROJ*]".rapports P ON P.idprofil = R.idprofil AND (P.id = R.id OR P.etat = 'F' AND P.id < R.id)
WHERE R.id = [*IDRAPPORT*] ORDER BY P.id DESC
