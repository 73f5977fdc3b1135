-- IDPROJET entier, IDRAPPORT entier, IDURL entier, IDAUTRE entier -> SCO
-- From ranks and weights: the scores of the rows are still empty when a report is closed.
SELECT coalesce(sum(score), 0)::double precision AS SCO FROM (
  SELECT max(W.ponderation * O.score / 100.0 * M.score / 100.0) AS score
  FROM "prj[*IDPROJET*]".res_pos P JOIN commun."position" W ON W."position" = P."position"
  JOIN commun.orlisting O ON O.id = P.idor JOIN "prj[*IDPROJET*]".mc M ON M.id = P.idmc
  WHERE P.idrapport = [*IDRAPPORT*] AND P.idurl = [*IDURL*] GROUP BY P.idor, P.idmc) S
