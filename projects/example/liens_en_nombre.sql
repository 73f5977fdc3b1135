-- N further links in each backlink report, two on a page, from N / 20 sites. A tenth of them moves to other pages with
-- each report.
CREATE TEMP TABLE ex_nombreux ON COMMIT DROP AS
SELECT R.id AS idr, k, U.id AS idsdest, D.domaine,
       D.domaine || '/page-' || k / 2 || CASE WHEN k / 2 % 10 = 0 THEN '-' || R.r ELSE '' END AS adresse,
       U.adresse || CASE WHEN k % 3 = 0 THEN '/' ELSE '/article-' || k % 499 END AS pageliee
FROM ex_rapports R CROSS JOIN generate_series(0, [*N*] - 1) AS k
CROSS JOIN LATERAL (SELECT 'http://liant-' || k / 20 % greatest([*N*] / 20, 1) || '.example') AS D (domaine)
JOIN ex_adresses U ON U.n = 1 + k / 7 % (SELECT count(*) FROM ex_adresses)
WHERE R.genre = 'NOT';
ANALYZE ex_nombreux;

INSERT INTO "prj[*P*]".src_urldom (nomdomaine) SELECT DISTINCT domaine FROM ex_nombreux ON CONFLICT DO NOTHING;
INSERT INTO "prj[*P*]".src_urldet (url) SELECT DISTINCT adresse FROM ex_nombreux ON CONFLICT DO NOTHING;
ANALYZE "prj[*P*]".src_urldom, "prj[*P*]".src_urldet;
CREATE TEMP TABLE ex_nombreux_lies ON COMMIT DROP AS
SELECT T.idr, T.k, T.idsdest, T.pageliee, D.id AS ids, P.id AS idp FROM ex_nombreux T
JOIN "prj[*P*]".src_urldom D ON D.nomdomaine = T.domaine JOIN "prj[*P*]".src_urldet P ON P.url = T.adresse;

INSERT INTO "prj[*P*]".res_notoanap (idr, idp, ids, et, pr, nbl)
SELECT DISTINCT idr, idp, ids, 'F', k / 2 % 6, 10 + k / 2 % 90 FROM ex_nombreux_lies ORDER BY 1, 2;
INSERT INTO "prj[*P*]".res_notoanapd (idr, idp, idsdest, urldestdet, ancre, ids, idancreunik)
SELECT idr, idp, idsdest, pageliee, 'ancre ' || k % 997, ids, nextval('"prj[*P*]".res_notoanapd_idancreunik_seq')
FROM (SELECT * FROM ex_nombreux_lies ORDER BY idr, k) T;
INSERT INTO "prj[*P*]".res_notoprsite (idr, ids, pr) SELECT DISTINCT idr, ids, ids % 7 FROM ex_nombreux_lies;
ANALYZE "prj[*P*]".res_notoanap, "prj[*P*]".res_notoanapd, "prj[*P*]".res_notoprsite;
DROP TABLE ex_nombreux, ex_nombreux_lies;
