-- Grows an audit to N pages, each new one with 20 links and 30 words. They form a tree below the home page.
SET LOCAL search_path = "cr[*P*]-[*A*]", pg_catalog;
CREATE TEMP TABLE ex_ajouts ON COMMIT DROP AS
SELECT k, dernier + k AS idp, dernier, [*N*] - nb AS ajouts, floor(ln(9 * k + 1) / ln(10) - 1e-9)::integer + 1 AS prof
FROM (SELECT max(idp) AS dernier, count(*)::integer AS nb FROM page) P, generate_series(1, [*N*] - nb) k;

INSERT INTO page (idp, url, etat, prof, pr, lr, datelue)
SELECT idp, '/rayon-' || k % 40 || '/serie-' || k % 700 || '/article-' || k || '.html', 200, prof, -1, 60.0 / prof,
       (SELECT max(datelue) FROM page)
FROM ex_ajouts;
SELECT setval('page_idp_seq', max(idp)) FROM page;
INSERT INTO duplicatetitremeta (idp, titre, meta)
SELECT idp, 'Article ' || CASE WHEN k % 50 = 0 THEN k % 1000 ELSE k END,
       CASE WHEN k % 30 = 0 THEN '' ELSE 'Tout sur l''article ' || k END FROM ex_ajouts;
INSERT INTO duplicateh1 (idp, h1) SELECT idp, 'Article ' || k FROM ex_ajouts WHERE k % 70 <> 0;

-- Ten children where there are any; the other links lead back to earlier pages, so they shorten no path.
INSERT INTO link (ids, idd, texte, nb, nof)
SELECT (SELECT idp FROM page WHERE url = '/'), idp, 'Articles', 1, false FROM ex_ajouts WHERE k = 1;
INSERT INTO link (ids, idd, texte, nb, nof)
SELECT idp, cible, 'Article ' || cible % 5000, 1, j = 20 AND k % 100 = 0
FROM ex_ajouts, generate_series(1, 20) j, LATERAL (SELECT 10 * (k - 1) + 1 + j AS enfant) E,
     LATERAL (SELECT CASE WHEN j <= 10 AND enfant <= ajouts THEN dernier + enfant WHEN k > j THEN idp - j END AS cible) C
WHERE cible IS NOT NULL;

CREATE TEMP TABLE ex_mots_ajoutes ON COMMIT DROP AS
SELECT idp, (k * 7 + j * 661) % 20000 AS mot, 1 + j % 3 AS oc, 31 - j AS d FROM ex_ajouts, generate_series(1, 30) j;
INSERT INTO mc (mc, totoc, sumd, totp) SELECT 'terme' || mot, sum(oc), sum(d), count(*) FROM ex_mots_ajoutes GROUP BY mot;
INSERT INTO occmc (idp, idm, oc, d)
SELECT A.idp, M.idm, A.oc, A.d FROM ex_mots_ajoutes A JOIN mc M ON M.mc = 'terme' || A.mot ORDER BY 1;
ANALYZE page, link, duplicatetitremeta, duplicateh1, mc, occmc;
SET LOCAL search_path = DEFAULT;
