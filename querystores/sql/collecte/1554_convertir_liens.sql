-- IDPROJET entier, IDRAPPORT entier
-- Turns the pages that the sources named into ids. Those on which the last finished report found a link are read again
-- too, named or not; so are those that it couldn't read, until they stayed unread in four reports. Run again, it adds
-- only what is new. The planner takes a report that is being filled for a single row, and its nested loops would not
-- end.
SELECT set_config('enable_nestloop', 'off', true);
INSERT INTO "prj[*IDPROJET*]".src_urldom (nomdomaine)
SELECT min(T.url) FROM "prj[*IDPROJET*]".res_nototmp T
WHERE T.idrapport = [*IDRAPPORT*] AND NOT T.urlparse AND NOT EXISTS (
  SELECT FROM "prj[*IDPROJET*]".src_urldom D
  WHERE lower(regexp_replace(D.nomdomaine, '^https?://', '')) = regexp_replace(T.url, '^https?://', ''))
GROUP BY regexp_replace(T.url, '^https?://', '') ON CONFLICT DO NOTHING;
INSERT INTO "prj[*IDPROJET*]".src_urldet (url)
SELECT DISTINCT T.urldet FROM "prj[*IDPROJET*]".res_nototmp T
WHERE T.idrapport = [*IDRAPPORT*] AND NOT T.urldetparse
  AND NOT EXISTS (SELECT FROM "prj[*IDPROJET*]".src_urldet P WHERE md5(P.url) = md5(T.urldet))
ON CONFLICT DO NOTHING;
WITH T AS (
  UPDATE "prj[*IDPROJET*]".res_nototmp SET urlparse = true, urldetparse = true
  WHERE idrapport = [*IDRAPPORT*] AND NOT urldetparse RETURNING idrapport, idor, idurl, url, urldet)
INSERT INTO "prj[*IDPROJET*]".res_noto (idrapport, idor, idurl, url, urldet)
SELECT T.idrapport, T.idor, T.idurl, D.id, P.id FROM T
JOIN (SELECT min(id) AS id, lower(regexp_replace(nomdomaine, '^https?://', '')) AS cle
      FROM "prj[*IDPROJET*]".src_urldom GROUP BY 2) D ON D.cle = regexp_replace(T.url, '^https?://', '')
JOIN "prj[*IDPROJET*]".src_urldet P ON md5(P.url) = md5(T.urldet)
ORDER BY T.idurl, T.idor, P.id;
WITH avant AS MATERIALIZED (
  SELECT array_agg(id ORDER BY id DESC) AS ids FROM (
    SELECT R.id, R.date FROM "prj[*IDPROJET*]".rapports R
    WHERE R.etat = 'F' AND R.id <> [*IDRAPPORT*]
      AND R.idprofil = (SELECT idprofil FROM "prj[*IDPROJET*]".rapports WHERE id = [*IDRAPPORT*])
    ORDER BY R.id DESC LIMIT 4) T)
INSERT INTO "prj[*IDPROJET*]".res_notoanap (idr, idp, ids, et)
SELECT [*IDRAPPORT*], N.idp, min(N.ids), 'N' FROM (
  SELECT urldet AS idp, url AS ids FROM "prj[*IDPROJET*]".res_noto WHERE idrapport = [*IDRAPPORT*]
  UNION ALL
  SELECT idp, ids FROM "prj[*IDPROJET*]".res_notoanapd WHERE idr = (SELECT ids[1] FROM avant)
  UNION ALL
  SELECT idp, min(ids) FROM "prj[*IDPROJET*]".res_notoanap WHERE idr = ANY ((SELECT ids FROM avant)::integer[]) AND et = 'E'
  GROUP BY idp HAVING bool_or(idr = (SELECT ids[1] FROM avant)) AND count(*) < 4) N
WHERE NOT EXISTS (SELECT FROM "prj[*IDPROJET*]".res_notoanap A WHERE A.idr = [*IDRAPPORT*] AND A.idp = N.idp)
GROUP BY N.idp ORDER BY N.idp;
INSERT INTO "prj[*IDPROJET*]".res_notoprsite (idr, ids)
SELECT idr, ids FROM "prj[*IDPROJET*]".res_notoanap WHERE idr = [*IDRAPPORT*]
EXCEPT SELECT idr, ids FROM "prj[*IDPROJET*]".res_notoprsite WHERE idr = [*IDRAPPORT*];
SELECT set_config('enable_nestloop', 'on', true)
