-- NUMPRJ entier, IDRREF entier -> id, date, parfait, parfaitmot, incomplet
SELECT R.id, R.date, P.parfait * M.poids AS parfait, P.parfait AS parfaitmot,
       EXISTS (SELECT FROM "prj[*NUMPRJ*]".reqlisting WHERE idr = R.id AND etat IN ('AT', 'EC', 'ER')) AS incomplet
FROM "prj[*NUMPRJ*]".rapports R JOIN "prj[*NUMPRJ*]".rapports A ON A.id = [*IDRREF*] AND A.idprofil = R.idprofil,
LATERAL (SELECT coalesce((SELECT ponderation FROM commun."position" WHERE "position" = 1 LIMIT 1), 1) * sum(O.score) / 10000.0 AS parfait
         FROM "prj[*NUMPRJ*]".rapport_or X JOIN commun.orlisting O ON O.id = X.idor WHERE X.idrapport = R.id) P,
LATERAL (SELECT sum(score) AS poids FROM "prj[*NUMPRJ*]".mc
         WHERE id IN (SELECT idmc FROM "prj[*NUMPRJ*]".rapport_mc WHERE idrapport = R.id)) M
WHERE R.id = A.id OR R.etat = 'F' AND (R.date, R.id) < (A.date, A.id) ORDER BY R.date DESC, R.id DESC
