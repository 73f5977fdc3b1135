-- IDPROJ entier, RESULTATS brut {SELECT 1 AS idrgp, 1 AS score} -> idrgp, indice, site
SELECT C.idrgp, coalesce(div(C.score * 100, nullif(max(C.score) OVER (), 0)), 0)::integer AS indice, D.nomdomaine AS site
FROM (SELECT idrgp, sum(score) AS score FROM ([*RESULTATS*]) R GROUP BY idrgp ORDER BY 2 DESC, 1 LIMIT 100) C
LEFT JOIN "prj[*IDPROJ*]".src_urldom D ON D.id = C.idrgp
ORDER BY C.score DESC, C.idrgp
