-- IDPROJ entier, IDRAP1 entier, IDRAP2 entier, DATE2 date, IDPROF entier
DELETE FROM "prj[*IDPROJ*]".cache_meilpos WHERE idrapport = [*IDRAP1*];
DELETE FROM "prj[*IDPROJ*]".cache_meilposprec WHERE idrapport = [*IDRAP1*];
INSERT INTO "prj[*IDPROJ*]".cache_meilposprec VALUES ([*IDRAP1*], [*IDRAP2*], now());
INSERT INTO "prj[*IDPROJ*]".cache_meilpos (idrapport, idmc, idor, idurl, posact, posprec, meilleur, datemeilleur, etat)
WITH rang AS (
  SELECT P.idurl, P.idor, P.idmc, R.id, R.date, min(P."position") AS p
  FROM "prj[*IDPROJ*]".res_pos P JOIN "prj[*IDPROJ*]".rapports R ON R.id = P.idrapport
  WHERE R.idprofil = [*IDPROF*] AND (R.date >= [*DATE2*] OR R.id = [*IDRAP2*])
    AND R.date <= (SELECT date FROM "prj[*IDPROJ*]".rapports WHERE id = [*IDRAP1*])
  GROUP BY 1, 2, 3, 4, 5),
meil AS (
  SELECT DISTINCT ON (idurl, idor, idmc) idurl, idor, idmc, p, date FROM rang
  WHERE date >= [*DATE2*] ORDER BY idurl, idor, idmc, p, date DESC),
req AS (
  SELECT idor, idmc, CASE WHEN bool_or(etat IN ('AT', 'EC')) THEN 'AT'
                          WHEN bool_or(etat = 'ER') THEN 'ER' ELSE 'FI' END AS etat
  FROM "prj[*IDPROJ*]".reqlisting WHERE idr = [*IDRAP1*] GROUP BY 1, 2)
SELECT [*IDRAP1*], idmc, idor, idurl, coalesce(A.p, 0), coalesce(B.p, 0), coalesce(X.p, 0), X.date, coalesce(Q.etat, 'FI')
FROM (SELECT idurl FROM "prj[*IDPROJ*]".rapport_url WHERE idrapport = [*IDRAP1*]) U
CROSS JOIN (SELECT idor FROM "prj[*IDPROJ*]".rapport_or WHERE idrapport = [*IDRAP1*]) O
CROSS JOIN (SELECT idmc FROM "prj[*IDPROJ*]".rapport_mc WHERE idrapport = [*IDRAP1*]) M
LEFT JOIN (SELECT * FROM rang WHERE id = [*IDRAP1*]) A USING (idurl, idor, idmc)
LEFT JOIN (SELECT * FROM rang WHERE id = [*IDRAP2*]) B USING (idurl, idor, idmc)
LEFT JOIN meil X USING (idurl, idor, idmc)
LEFT JOIN req Q USING (idor, idmc)
