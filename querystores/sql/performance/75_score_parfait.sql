-- NUMPRJ entier, IDR entier -> parfait, parfaitmot
SELECT P.parfait * M.poids AS parfait, P.parfait AS parfaitmot
FROM (SELECT coalesce((SELECT ponderation FROM commun."position" WHERE "position" = 1 LIMIT 1), 1) * sum(O.score) / 10000.0 AS parfait
      FROM "prj[*NUMPRJ*]".rapport_or X JOIN commun.orlisting O ON O.id = X.idor WHERE X.idrapport = [*IDR*]) P,
     (SELECT sum(score) AS poids FROM "prj[*NUMPRJ*]".mc
      WHERE id IN (SELECT idmc FROM "prj[*NUMPRJ*]".rapport_mc WHERE idrapport = [*IDR*])) M
