CREATE TEMP TABLE ex_resultats ON COMMIT DROP AS
SELECT R.id AS idrapport, V.rang, O.id AS idor, M.id AS idmc, T.domaine, T.domaine || T.page AS adresse
FROM ex_rapports R CROSS JOIN ex_concurrents T
JOIN ex_moteurs O ON O.genre = 'LEAD' AND O.n = T.moteur::integer JOIN ex_mots M ON M.n = T.mot_cle::integer
CROSS JOIN LATERAL (SELECT nullif(CASE R.r WHEN 1 THEN T.dernier ELSE T.precedent END, '')::integer AS rang) V
WHERE R.genre = 'LEAD' AND V.rang IS NOT NULL
UNION ALL
SELECT R.id, V.rang, O.id, M.id, D.domaine, D.domaine || '/page-' || M.n % (CASE WHEN [*N*] > 300 THEN 5 ELSE 50 END)
FROM ex_rapports R JOIN ex_moteurs O ON O.genre = R.genre CROSS JOIN ex_mots M CROSS JOIN generate_series(1, 10) AS V (rang)
CROSS JOIN LATERAL (SELECT 'http://www.site-' || (M.n * 7 + O.n * 3 + V.rang * 11 + R.r * ([*N*] / 300)) % [*N*] || '.example' AS domaine) D
WHERE R.genre = 'LEAD' AND (M.n > 10 OR O.n > 3);

-- The project's own sites stand among the leaders from the start of a run.
INSERT INTO "prj[*P*]".src_urldom (nomdomaine) SELECT adresse FROM ex_adresses ORDER BY n ON CONFLICT DO NOTHING;
INSERT INTO "prj[*P*]".src_urldom (nomdomaine)
SELECT domaine FROM ex_resultats GROUP BY domaine ORDER BY min(idrapport), min(rang), domaine ON CONFLICT DO NOTHING;
INSERT INTO "prj[*P*]".src_urldet (url) SELECT DISTINCT adresse FROM ex_resultats ORDER BY 1 ON CONFLICT DO NOTHING;

INSERT INTO "prj[*P*]".res_lead (idrapport, "position", idor, idmc, url, urldet, filtre)
SELECT L.idrapport, L.rang, L.idor, L.idmc, D.id, P.id, true
FROM ex_resultats L JOIN "prj[*P*]".src_urldom D ON D.nomdomaine = L.domaine
JOIN "prj[*P*]".src_urldet P ON P.url = L.adresse;
DROP TABLE ex_resultats;
