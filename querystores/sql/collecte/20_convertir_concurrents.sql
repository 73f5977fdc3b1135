-- IDPROJET entier, IDRAPPORT entier
-- No nested loops over the domains: the planner takes a report that is being filled for a single row, and they would not
-- end. The pages, a million after some years, are looked up one by one.
SELECT set_config('enable_nestloop', 'off', true);
INSERT INTO "prj[*IDPROJET*]".src_urldom (nomdomaine)
SELECT min(T.url) FROM "prj[*IDPROJET*]".res_leadtmp T
WHERE T.idrapport = [*IDRAPPORT*] AND NOT EXISTS (
  SELECT FROM "prj[*IDPROJET*]".src_urldom D
  WHERE lower(regexp_replace(D.nomdomaine, '^https?://', '')) = regexp_replace(T.url, '^https?://', ''))
GROUP BY regexp_replace(T.url, '^https?://', '') ON CONFLICT DO NOTHING;
INSERT INTO "prj[*IDPROJET*]".src_urldet (url)
SELECT DISTINCT T.urldet FROM "prj[*IDPROJET*]".res_leadtmp T WHERE T.idrapport = [*IDRAPPORT*] ON CONFLICT DO NOTHING;
DELETE FROM "prj[*IDPROJET*]".res_lead WHERE idrapport = [*IDRAPPORT*];
INSERT INTO "prj[*IDPROJET*]".res_lead (idrapport, "position", idor, idmc, url, urldet, filtre)
SELECT T.idrapport, T."position", T.idor, T.idmc, D.id, P.id, true
FROM "prj[*IDPROJET*]".res_leadtmp T
JOIN (SELECT min(id) AS id, lower(regexp_replace(nomdomaine, '^https?://', '')) AS cle
      FROM "prj[*IDPROJET*]".src_urldom GROUP BY 2) D ON D.cle = regexp_replace(T.url, '^https?://', '')
CROSS JOIN LATERAL (SELECT id FROM "prj[*IDPROJET*]".src_urldet WHERE md5(url) = md5(T.urldet) LIMIT 1) P
WHERE T.idrapport = [*IDRAPPORT*] ORDER BY T.idmc, T.idor, T."position";
SELECT set_config('enable_nestloop', 'on', true)
