-- IDPROJ entier, IDRAPPORT entier, IDURL1 entier, ADS brut { OR "idurl"=7}, IDURL2 entier -> idurl, idgroupe, score
SELECT idurl, idgroupe, sum(score) AS score
FROM (SELECT P.idurl, U.idgroupe, P.idor, P.idmc, max(P.score) AS score
      FROM (SELECT idurl, idor, idmc, urldet, score FROM "prj[*IDPROJ*]".res_pos
            WHERE idrapport = [*IDRAPPORT*] AND (idurl = [*IDURL1*] [*ADS*])) P
      JOIN (SELECT idgroupe, commun.adressecomparee(regle) AS regle, typeregle
            FROM "prj[*IDPROJ*]".groupeurl_detail OFFSET 0) U
        ON commun.regleurl(commun.adressecomparee(P.urldet), U.regle, U.typeregle)
      GROUP BY 1, 2, 3, 4) S
GROUP BY 1, 2 ORDER BY 1, 2
