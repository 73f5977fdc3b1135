-- IDPROJ entier, IDR entier
UPDATE "prj[*IDPROJ*]".res_pos P SET score = W.ponderation * O.score / 100.0 * M.score / 100.0
FROM commun."position" W, commun.orlisting O, "prj[*IDPROJ*]".mc M
WHERE P.idrapport = [*IDR*] AND W."position" = P."position" AND O.id = P.idor AND M.id = P.idmc
