CREATE TEMP TABLE ex_listees ON COMMIT DROP AS
SELECT R.id AS idrapport, O.id AS idor, U.id AS idurl, U.adresse || T.page AS adresse
FROM ex_rapports R CROSS JOIN ex_indexation T JOIN ex_adresses U ON U.n = T.site::integer
JOIN ex_moteurs O ON O.genre = 'PRES'
 AND O.code = ANY (string_to_array(CASE R.r WHEN 1 THEN T.dernier ELSE T.precedent END, ' '))
WHERE R.genre = 'PRES'
UNION ALL
SELECT R.id, O.id, U.id, U.adresse || '/page-' || k
FROM ex_rapports R JOIN ex_moteurs O ON O.genre = R.genre CROSS JOIN ex_adresses U CROSS JOIN generate_series(1, 20) AS k
WHERE R.genre = 'PRES' AND U.n > 3;

INSERT INTO "prj[*P*]".src_pres (url) SELECT DISTINCT adresse FROM ex_listees ORDER BY 1 ON CONFLICT DO NOTHING;
INSERT INTO "prj[*P*]".res_pres (idrapport, idor, idurl, urldet)
SELECT L.idrapport, L.idor, L.idurl, P.id FROM ex_listees L JOIN "prj[*P*]".src_pres P ON P.url = L.adresse ORDER BY 1, 2, 3, 4;
DROP TABLE ex_listees;
