-- IDPROJ entier, IDRAP entier, IDRAPPREC entier, DEBUTS entiers, FINS entiers, IDU brut {P.idor}, GROUPES brut {}, FILTREOR entier, FILTREGMC entier -> idurl, idu, colonne, nb, nbprec
-- Positions are gathered by rank first: more columns then cost next to nothing.
SELECT idurl, idu, I.n - 1 AS colonne, sum(nb) AS nb, sum(nbprec) AS nbprec
FROM (SELECT P.idurl, [*IDU*] AS idu, P."position", count(*) FILTER (WHERE P.idrapport = [*IDRAP*]) AS nb,
             count(*) FILTER (WHERE P.idrapport = [*IDRAPPREC*]) AS nbprec
      FROM "prj[*IDPROJ*]".res_pos P [*GROUPES*]
      WHERE P.idrapport IN ([*IDRAP*], [*IDRAPPREC*]) AND ([*FILTREOR*] < 1 OR P.idor = [*FILTREOR*])
        AND P."position" < (SELECT max(fin) FROM unnest([*FINS*]) AS fin)
      GROUP BY 1, 2, 3) S
JOIN unnest([*DEBUTS*], [*FINS*]) WITH ORDINALITY AS I (debut, fin, n) ON "position" >= I.debut AND "position" < I.fin
GROUP BY 1, 2, 3
