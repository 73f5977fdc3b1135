-- IDP entier, IDA entier, IDR entier -> nomP, nomA, dateMax, homonyme
SELECT commun.clair(P.nom, [*CLE*]) AS nomP, commun.clair(A.nom, [*CLE*]) AS nomA, max(R.date) AS dateMax,
  EXISTS (SELECT FROM "prj[*IDP*]".profils H WHERE H.nom = A.nom AND H.id <> A.id) AS homonyme
FROM commun.projet P JOIN "prj[*IDP*]".profils A ON A.id = [*IDA*]
JOIN "prj[*IDP*]".rapports R ON R.idprofil = A.id AND R.etat = 'F' AND R.id = [*IDR*]
WHERE P.id = [*IDP*] GROUP BY P.nom, A.nom, A.id
