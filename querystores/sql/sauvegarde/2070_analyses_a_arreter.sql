-- NOW date -> idpr, idpro, idr, type
-- Those that have a run under way or waiting, with a type, or one that is due, or a report that wasn't delivered yet.
SELECT idpr, idpro, T.idr, T.type FROM commun.tache T
FULL JOIN (SELECT idprojet AS idpr, idprofil AS idpro FROM commun.filecomplete WHERE date <= [*NOW*]
           UNION SELECT idprojet, idprofil FROM commun.livraison WHERE prochain IS NOT NULL) F
  USING (idpr, idpro)
JOIN commun.projet P ON P.id = idpr ORDER BY 1, 2
