-- IDPROJ entier, IDRAP1 entier, POIDS brut {SELECT 1 AS id, 1 AS poids}
UPDATE "prj[*IDPROJ*]".res_pos P SET score = W.ponderation * O.score / 100.0 * M.poids / 100.0
FROM commun."position" W, commun.orlisting O, ([*POIDS*]) M
WHERE P.idrapport = [*IDRAP1*] AND W."position" = P."position" AND O.id = P.idor AND M.id = P.idmc
  AND P.score IS DISTINCT FROM (W.ponderation * O.score / 100.0 * M.poids / 100.0)::double precision
