-- IDPROJ entier, IDANA entier, LIMIT entier -> idp, urlD, nbnf, nbf, etat
SELECT P.idp, P.url AS urlD, L.nbnf, L.nbf, P.etat
FROM (SELECT idd, count(*) FILTER (WHERE nof) AS nbnf, count(*) FILTER (WHERE nof IS NOT TRUE) AS nbf
      FROM "cr[*IDPROJ*]-[*IDANA*]".link GROUP BY idd) L
JOIN "cr[*IDPROJ*]-[*IDANA*]".page P ON P.idp = L.idd
WHERE L.nbnf > 0 ORDER BY L.nbnf DESC, P.idp LIMIT nullif([*LIMIT*], 0)
