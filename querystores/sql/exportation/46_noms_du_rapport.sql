-- IDP entier, IDA entier, IDR entier -> nomP, nomA, dateMax, homonyme
SELECT commun.clair(P.nom, [*CLE*]) AS nomP, commun.clair(A.nom, [*CLE*]) AS nomA, R.date AS dateMax,
  EXISTS (SELECT FROM "prj[*IDP*]".profils H WHERE H.nom = A.nom AND H.id <> A.id) AS homonyme
FROM commun.projet P JOIN "prj[*IDP*]".profils A ON A.id = [*IDA*]
JOIN "prj[*IDP*]".rapports R ON R.idprofil = A.id AND R.etat = 'F'
WHERE P.id = [*IDP*] ORDER BY R.id DESC LIMIT 1
