-- IDPROJ entier, IDRAPPORT entier, IDURL1 entier, ADS brut { OR "idurl"=7}, IDURL2 entier -> idurl, idg, score
SELECT S.idurl, G.idg, sum(S.score) AS score
FROM (SELECT idurl, idor, idmc, max(score) AS score FROM "prj[*IDPROJ*]".res_pos
      WHERE idrapport = [*IDRAPPORT*] AND (idurl = [*IDURL1*] [*ADS*]) GROUP BY 1, 2, 3) S
JOIN (SELECT DISTINCT idg, idmc FROM "prj[*IDPROJ*]".groupemc_detail) G ON G.idmc = S.idmc
GROUP BY 1, 2 ORDER BY 1, 2
