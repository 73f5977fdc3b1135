-- AND_IDOR brut {}, JOIN_GROUPE_MC brut {}, AND_GROUP_MC_IS_NULL brut {}, JOIN_GROUPE_URL brut {}, IDOR entier, IDPROJ entier, IDPROFIL entier, IDGMC entier, IDGURL entier -> idrapport, idurl, score
SELECT idrapport, idurl, sum(score) AS score FROM (
  SELECT P.idrapport, P.idurl, P.idor, P.idmc, max(P.score) AS score
  FROM "prj[*IDPROJ*]".res_pos P
  JOIN "prj[*IDPROJ*]".rapports R ON R.id = P.idrapport AND R.idprofil = [*IDPROFIL*] AND R.etat = 'F'
  [*JOIN_GROUPE_MC*] [*JOIN_GROUPE_URL*]
  WHERE true [*AND_IDOR*] [*AND_GROUP_MC_IS_NULL*]
  GROUP BY 1, 2, 3, 4) S
GROUP BY 1, 2 ORDER BY 1, 2
