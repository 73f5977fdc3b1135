-- IDPROJ entier, IDPROF entier, DATED date, IDURL entier -> idrapport, idor, rangs
-- Keyword and rank by turns: as rows they would be millions over years.
SELECT R.id AS idrapport, P.idor, P.rangs
FROM "prj[*IDPROJ*]".rapports R CROSS JOIN LATERAL (
  SELECT idor, string_agg(idmc || ' ' || "position", ' ') AS rangs FROM "prj[*IDPROJ*]".res_pos
  WHERE idrapport = R.id AND idurl = [*IDURL*] GROUP BY 1) P
WHERE R.idprofil = [*IDPROF*] AND R.etat = 'F' AND R.date >= [*DATED*]
