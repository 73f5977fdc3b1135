-- IDPROJET entier, IDRAPPORT entier, IDURL entier, POIDS brut {SELECT 1 AS id, 1 AS poids} -> SCO
-- The stored scores; from ranks and weights where the rows have none yet, as when a report is closed.
SELECT coalesce(sum(score), 0)::double precision AS SCO FROM (
  SELECT max(coalesce(P.score, W.ponderation * O.score / 100.0 * M.poids / 100.0)) AS score
  FROM "prj[*IDPROJET*]".res_pos P JOIN commun."position" W ON W."position" = P."position"
  JOIN commun.orlisting O ON O.id = P.idor JOIN ([*POIDS*]) M ON M.id = P.idmc
  WHERE P.idrapport = [*IDRAPPORT*] AND P.idurl = [*IDURL*] GROUP BY P.idor, P.idmc) S
