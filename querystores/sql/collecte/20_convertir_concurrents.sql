-- IDPROJET entier, IDRAPPORT entier
-- No nested loops over the domains: the planner takes a report that is being filled for a single row, and they would not
-- end. The pages, a million after some years, are looked up one by one; new ones go into their index in its order.
SELECT set_config('enable_nestloop', 'off', true);
INSERT INTO "prj[*IDPROJET*]".src_urldom (nomdomaine)
SELECT min(T.url) FROM "prj[*IDPROJET*]".res_leadtmp T
WHERE T.idrapport = [*IDRAPPORT*] AND NOT EXISTS (
  SELECT FROM "prj[*IDPROJET*]".src_urldom D
  WHERE lower(split_part(D.nomdomaine, '://', -1)) = split_part(T.url, '://', -1))
GROUP BY split_part(T.url, '://', -1) ON CONFLICT DO NOTHING;
INSERT INTO "prj[*IDPROJET*]".src_urldet (url)
SELECT urldet FROM "prj[*IDPROJET*]".res_leadtmp WHERE idrapport = [*IDRAPPORT*]
GROUP BY urldet ORDER BY md5(urldet) ON CONFLICT DO NOTHING;
DELETE FROM "prj[*IDPROJET*]".res_lead WHERE idrapport = [*IDRAPPORT*];
INSERT INTO "prj[*IDPROJET*]".res_lead (idrapport, "position", idor, idmc, url, urldet, filtre)
SELECT T.idrapport, T."position", T.idor, T.idmc, D.id, P.id, true
FROM "prj[*IDPROJET*]".res_leadtmp T
JOIN (SELECT min(D.id) AS id, S.cle
      FROM (SELECT DISTINCT split_part(url, '://', -1) AS cle FROM "prj[*IDPROJET*]".res_leadtmp
            WHERE idrapport = [*IDRAPPORT*]) S
      JOIN "prj[*IDPROJET*]".src_urldom D ON lower(split_part(D.nomdomaine, '://', -1)) = S.cle
      GROUP BY S.cle) D ON D.cle = split_part(T.url, '://', -1)
CROSS JOIN LATERAL (SELECT id FROM "prj[*IDPROJET*]".src_urldet WHERE md5(url) = md5(T.urldet) LIMIT 1) P
WHERE T.idrapport = [*IDRAPPORT*] ORDER BY T.idmc, T.idor, T."position";
SELECT set_config('enable_nestloop', 'on', true)
