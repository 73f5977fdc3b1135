-- IDPROJ entier, IDRAPPORT entier, IDURL1 entier, ADS brut { OR "idurl"=7}, IDURL2 entier -> idurl, idgroupe, score
SELECT idurl, idgroupe, sum(score) AS score
FROM (SELECT P.idurl, U.idgroupe, P.idor, P.idmc, max(P.score) AS score
      FROM (SELECT idurl, idor, idmc, urldet, score FROM "prj[*IDPROJ*]".res_pos
            WHERE idrapport = [*IDRAPPORT*] AND (idurl = [*IDURL1*] [*ADS*])) P
      JOIN "prj[*IDPROJ*]".groupeurl_detail U ON commun.regleurl(P.urldet, U.regle, U.typeregle)
      GROUP BY 1, 2, 3, 4) S
GROUP BY 1, 2 ORDER BY 1, 2
