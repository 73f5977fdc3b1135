-- IDPROJET entier, IDRAPPORT entier, SANSPAGES entiers, SANSSITES entiers, PARSITE entier, NB entier -> idp, ids, total, url
-- The sites take turns, so that a large one doesn't fill the batch. `total`: the pages that the site has left.
SELECT T.idp, T.ids, T.total, (SELECT P.url FROM "prj[*IDPROJET*]".src_urldet P WHERE P.id = T.idp) AS url
FROM (
  SELECT * FROM (
    SELECT idp, ids, row_number() OVER (PARTITION BY ids ORDER BY idp) AS rang, count(*) OVER (PARTITION BY ids) AS total
    FROM "prj[*IDPROJET*]".res_notoanap
    WHERE idr = [*IDRAPPORT*] AND et = 'N' AND idp NOT IN (SELECT unnest([*SANSPAGES*]))
      AND ids NOT IN (SELECT unnest([*SANSSITES*]))) A
  WHERE rang <= [*PARSITE*] ORDER BY rang, total DESC, idp LIMIT [*NB*]) T
ORDER BY T.rang, T.total DESC, T.idp
