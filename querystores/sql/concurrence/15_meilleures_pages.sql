-- IDPROJ entier, IDS entiers, RESULTATS brut {SELECT 1 AS idrgp, 1 AS url, 1 AS urldet, 1 AS score} -> idg, url, score
SELECT C.idg, P.url, C.score
FROM (SELECT T.idg, R.urldet, sum(R.score) AS score
      FROM ([*RESULTATS*]) R JOIN unnest([*IDS*]) AS T (idg) ON T.idg IN (R.idrgp, R.url) GROUP BY 1, 2) C
JOIN "prj[*IDPROJ*]".src_urldet P ON P.id = C.urldet
ORDER BY C.score DESC, C.urldet
