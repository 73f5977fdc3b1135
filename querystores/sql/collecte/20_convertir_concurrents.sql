-- IDPROJET entier, IDRAPPORT entier
INSERT INTO "prj[*IDPROJET*]".src_urldom (nomdomaine)
SELECT min(T.url) FROM "prj[*IDPROJET*]".res_leadtmp T
WHERE T.idrapport = [*IDRAPPORT*] AND regexp_replace(T.url, '^https?://', '') NOT IN (
  SELECT lower(regexp_replace(D.nomdomaine, '^https?://', '')) FROM "prj[*IDPROJET*]".src_urldom D WHERE D.nomdomaine IS NOT NULL)
GROUP BY regexp_replace(T.url, '^https?://', '') ON CONFLICT DO NOTHING;
INSERT INTO "prj[*IDPROJET*]".src_urldet (url)
SELECT DISTINCT T.urldet FROM "prj[*IDPROJET*]".res_leadtmp T WHERE T.idrapport = [*IDRAPPORT*] ON CONFLICT DO NOTHING;
DELETE FROM "prj[*IDPROJET*]".res_lead WHERE idrapport = [*IDRAPPORT*];
INSERT INTO "prj[*IDPROJET*]".res_lead (idrapport, "position", idor, idmc, url, urldet, filtre)
SELECT T.idrapport, T."position", T.idor, T.idmc, D.id, P.id, true
FROM "prj[*IDPROJET*]".res_leadtmp T
JOIN (SELECT min(id) AS id, lower(regexp_replace(nomdomaine, '^https?://', '')) AS cle
      FROM "prj[*IDPROJET*]".src_urldom GROUP BY 2) D ON D.cle = regexp_replace(T.url, '^https?://', '')
JOIN "prj[*IDPROJET*]".src_urldet P ON md5(P.url) = md5(T.urldet)
WHERE T.idrapport = [*IDRAPPORT*] ORDER BY T.idmc, T.idor, T."position"
