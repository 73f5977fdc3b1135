-- NUMPRJ entier, IDR entier, POIDS brut {SELECT 1 AS id, 1 AS poids} -> parfait, parfaitmot
SELECT P.parfait * M.poids AS parfait, P.parfait AS parfaitmot
FROM (SELECT coalesce((SELECT ponderation FROM commun."position" WHERE "position" = 1 LIMIT 1), 1) * sum(O.score) / 10000.0 AS parfait
      FROM "prj[*NUMPRJ*]".rapport_or X JOIN commun.orlisting O ON O.id = X.idor WHERE X.idrapport = [*IDR*]) P,
     (SELECT sum(poids) AS poids FROM ([*POIDS*]) M
      WHERE id IN (SELECT idmc FROM "prj[*NUMPRJ*]".rapport_mc WHERE idrapport = [*IDR*])) M
