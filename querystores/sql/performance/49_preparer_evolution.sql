-- IDPROJ entier, IDRAP1 entier, IDRAP2 entier, DATE2 date, IDPROF entier
DELETE FROM "prj[*IDPROJ*]".cache_meilpos WHERE idrapport = [*IDRAP1*];
DELETE FROM "prj[*IDPROJ*]".cache_meilposprec WHERE idrapport = [*IDRAP1*];
INSERT INTO "prj[*IDPROJ*]".cache_meilposprec VALUES ([*IDRAP1*], [*IDRAP2*], now());
-- Results and the report's combinations are gathered in one pass instead of being joined: nothing is known yet about
-- the size of tables that were just filled, and the wrong kind of join takes minutes. m holds rank and day in one
-- number, whose least is the best rank on its newest day; e the state of a request. The day of a report is worked out
-- once, not for each of its results.
WITH R AS MATERIALIZED (
  SELECT id, CASE WHEN date >= [*DATE2*] THEN 99999 - (date::date - date '1970-01-01') END AS jour
  FROM "prj[*IDPROJ*]".rapports
  WHERE idprofil = [*IDPROF*] AND (date >= [*DATE2*] OR id = [*IDRAP2*]) AND id <= [*IDRAP1*])
INSERT INTO "prj[*IDPROJ*]".cache_meilpos (idrapport, idmc, idor, idurl, posact, posprec, meilleur, datemeilleur, etat)
SELECT [*IDRAP1*], idmc, idor, idurl, coalesce(min(p) FILTER (WHERE r = [*IDRAP1*]), 0),
       coalesce(min(p) FILTER (WHERE r = [*IDRAP2*]), 0), coalesce(min(m) / 100000, 0),
       date '1970-01-01' + (99999 - min(m) % 100000)::integer, (ARRAY['FI', 'ER', 'AT'])[max(e) + 1]
FROM (
  SELECT P.idurl, P.idor, P.idmc, P.idrapport AS r, P."position" AS p, P."position" * 100000::bigint + R.jour AS m, NULL::integer AS e
  FROM R JOIN "prj[*IDPROJ*]".res_pos P ON P.idrapport = R.id
  UNION ALL
  SELECT U.idurl, Q.idor, Q.idmc, NULL, NULL, NULL, Q.e
  FROM "prj[*IDPROJ*]".rapport_url U CROSS JOIN (
    SELECT idor, idmc, max(e) AS e FROM (
      SELECT O.idor, M.idmc, 0 AS e, true AS du_rapport
      FROM "prj[*IDPROJ*]".rapport_or O CROSS JOIN "prj[*IDPROJ*]".rapport_mc M
      WHERE O.idrapport = [*IDRAP1*] AND M.idrapport = [*IDRAP1*]
      UNION ALL
      SELECT idor, idmc, CASE WHEN etat IN ('AT', 'EC') THEN 2 WHEN etat = 'ER' THEN 1 ELSE 0 END, false
      FROM "prj[*IDPROJ*]".reqlisting WHERE idr = [*IDRAP1*]) S
    GROUP BY 1, 2 HAVING bool_or(du_rapport)) Q
  WHERE U.idrapport = [*IDRAP1*]) L
GROUP BY idurl, idor, idmc HAVING max(e) IS NOT NULL
