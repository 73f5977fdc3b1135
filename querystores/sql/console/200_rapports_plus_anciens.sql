-- ID_PROJET entier, NB_MONTH entier -> idAnalyse, idRapport, typ
SELECT R.idprofil AS idAnalyse, R.id AS idRapport, P.typ::text AS typ
FROM "prj[*ID_PROJET*]".rapports R JOIN "prj[*ID_PROJET*]".profils P ON P.id = R.idprofil
WHERE R.etat = 'F' AND R.date < localtimestamp - make_interval(months => [*NB_MONTH*]) ORDER BY R.id
