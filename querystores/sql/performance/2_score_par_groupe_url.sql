-- IDPROJ entier, IDRAPPORT entier, IDURL1 entier, ADS brut { OR "idurl"=7}, IDURL2 entier -> idurl, idgroupe, score
WITH P AS MATERIALIZED (SELECT idurl, idor, idmc, urldet, score FROM "prj[*IDPROJ*]".res_pos
                        WHERE idrapport = [*IDRAPPORT*] AND (idurl = [*IDURL1*] [*ADS*])),
pages AS MATERIALIZED (SELECT urldet, commun.adressecomparee(urldet) AS comparee FROM P GROUP BY 1),
regles AS MATERIALIZED (SELECT idgroupe, commun.adressecomparee(regle) AS regle, typeregle
                        FROM "prj[*IDPROJ*]".groupeurl_detail)
SELECT idurl, idgroupe, sum(score) AS score
FROM (SELECT P.idurl, U.idgroupe, P.idor, P.idmc, max(P.score) AS score
      FROM P JOIN (SELECT DISTINCT urldet, idgroupe FROM pages
                   JOIN regles R ON commun.regleurl(comparee, R.regle, R.typeregle)) U USING (urldet)
      GROUP BY 1, 2, 3, 4) S
GROUP BY 1, 2 ORDER BY 1, 2
