-- IDPROJ entier, IDS entiers, RESULTATS brut {SELECT 1 AS idrgp, 1 AS url, 1 AS urldet, 1 AS score} -> idg, url, score
-- After a site's move some engines still name its pages by http, or with "www.".
SELECT C.idg, max(P.url COLLATE "C") AS url, sum(C.score) AS score
FROM (SELECT T.idg, R.urldet, sum(R.score) AS score
      FROM ([*RESULTATS*]) R JOIN unnest([*IDS*]) AS T (idg) ON T.idg IN (R.idrgp, R.url) GROUP BY 1, 2) C
JOIN "prj[*IDPROJ*]".src_urldet P ON P.id = C.urldet
GROUP BY C.idg, regexp_replace(P.url, '^https?://(www\.)?', '')
ORDER BY 3 DESC, min(C.urldet)
