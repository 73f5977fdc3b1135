CREATE TEMP TABLE ex_trouves ON COMMIT DROP AS
SELECT R.id AS idr, T.*, T.site_liant || T.page_liante AS adresse, U.id AS idsdest, U.adresse || T.page AS pageliee
FROM ex_rapports R CROSS JOIN ex_liens T LEFT JOIN ex_adresses U ON U.n = nullif(T.site, '')::integer
WHERE R.genre = 'NOT' AND CASE R.r WHEN 1 THEN T.dernier ELSE T.precedent END = 'x'
  AND (T.site = '' OR U.id IS NOT NULL)
UNION ALL -- sites that the table doesn't know: 50 links each
SELECT R.id, 'http://ami-' || k || '.example', '/liens', (k % 6)::text, (k % 5)::text, '40', 'F', 'MAJ AHR', U.n::text, '/',
       'Site ' || U.n, 'non', 'x', 'x', k, 'http://ami-' || k || '.example/liens', U.id, U.adresse || '/'
FROM ex_rapports R CROSS JOIN ex_adresses U CROSS JOIN generate_series(1, 50) AS k WHERE R.genre = 'NOT' AND U.n > 3;

INSERT INTO "prj[*P*]".src_urldom (nomdomaine) SELECT DISTINCT site_liant FROM ex_trouves ORDER BY 1 ON CONFLICT DO NOTHING;
INSERT INTO "prj[*P*]".src_urldet (url) SELECT DISTINCT adresse FROM ex_trouves ORDER BY 1 ON CONFLICT DO NOTHING;
CREATE TEMP TABLE ex_pages_liantes ON COMMIT DROP AS
SELECT T.*, D.id AS ids, P.id AS idp FROM ex_trouves T
JOIN "prj[*P*]".src_urldom D ON D.nomdomaine = T.site_liant JOIN "prj[*P*]".src_urldet P ON P.url = T.adresse;

-- The Search Console knows the own site alone.
INSERT INTO "prj[*P*]".res_noto (idrapport, idor, idurl, url, urldet)
SELECT DISTINCT T.idr, O.id, coalesce(T.idsdest, (SELECT id FROM ex_adresses WHERE n = 1)), T.ids, T.idp
FROM ex_pages_liantes T JOIN ex_moteurs O ON O.genre = 'NOT' AND O.code = ANY (string_to_array(T.sources, ' '))
WHERE O.code <> 'GSC' OR coalesce(T.site, '') IN ('', '1') ORDER BY 1, 2, 3, 4, 5;
INSERT INTO "prj[*P*]".res_notoanap (idr, idp, ids, et, pr, nbl)
SELECT DISTINCT idr, idp, ids, etat, pr_page::integer, nullif(nb_liens, '')::integer FROM ex_pages_liantes ORDER BY 1, 2;
INSERT INTO "prj[*P*]".res_notoanapd (idr, idp, idsdest, urldestdet, ancre, nofollow, ids, idancreunik)
SELECT idr, idp, idsdest, pageliee, ancre, nofollow = 'oui', ids, nextval('"prj[*P*]".res_notoanapd_idancreunik_seq')
FROM (SELECT * FROM ex_pages_liantes WHERE idsdest IS NOT NULL ORDER BY idr, ligne) T;
INSERT INTO "prj[*P*]".res_notoprsite (idr, ids, pr) SELECT DISTINCT idr, ids, pr_site::integer FROM ex_pages_liantes ORDER BY 1, 2;
DROP TABLE ex_trouves, ex_pages_liantes;
