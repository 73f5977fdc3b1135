-- ID_PROJET entier, NB_DAY entier -> idAnalyse, idRapport, typ
SELECT R.idprofil AS idAnalyse, R.id AS idRapport, P.typ::text AS typ
FROM "prj[*ID_PROJET*]".rapports R JOIN "prj[*ID_PROJET*]".profils P ON P.id = R.idprofil
WHERE R.etat = 'F' AND R.date > localtimestamp - make_interval(days => [*NB_DAY*]) ORDER BY R.id
