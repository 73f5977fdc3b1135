-- NOW date -> idpr, idpro, idr, type
-- Those that have a run under way or waiting, with a type, or one that is due.
SELECT idpr, idpro, T.idr, T.type FROM commun.tache T
FULL JOIN (SELECT DISTINCT idprojet AS idpr, idprofil AS idpro FROM commun.filecomplete WHERE date <= [*NOW*]) F
  USING (idpr, idpro)
JOIN commun.projet P ON P.id = idpr ORDER BY 1, 2
