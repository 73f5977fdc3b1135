-- -> idpr, idpro, idr, nomD, etape, type, auto, dcrea, datedepart, derniererr, pourcentdepart, envoismail, pause, raison, sansreseau, nbvjx
SELECT T.idpr, T.idpro, T.idr, commun.clair(P.nom, [*CLE*]) AS nomD, T.etape, T.type, T.auto, T.dcrea, T.datedepart,
       T.derniererr, T.pourcentdepart, T.envoismail, T.pause, T.raison, T.sansreseau, T.nbvjx
FROM commun.tache T LEFT JOIN commun.projet P ON P.id = T.idpr ORDER BY T.dcrea, T.idpr, T.idpro
