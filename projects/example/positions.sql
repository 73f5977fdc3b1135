-- Ranks from the table; reports older than it knows, and what was added to make the project large, by rule.
INSERT INTO "prj[*P*]".res_pos (idrapport, "position", idor, idmc, idurl, urldet, titre)
SELECT R.id, V.rang, O.id, M.id, U.id, U.adresse || T.page, T.titre
FROM ex_rapports R CROSS JOIN ex_positions T
JOIN ex_moteurs O ON O.genre = 'POS' AND O.n = T.moteur::integer
JOIN ex_mots M ON M.n = T.mot_cle::integer JOIN ex_adresses U ON U.n = T.site::integer
CROSS JOIN LATERAL (SELECT string_to_array(T.rangs, ' ', '-')::integer[] AS rangs) L
CROSS JOIN LATERAL (SELECT L.rangs[greatest(cardinality(L.rangs) + 1 - R.r, 1)]
                           + CASE WHEN R.r > cardinality(L.rangs) THEN R.r % 5 ELSE 0 END AS rang) V
WHERE R.genre = 'POS' AND V.rang IS NOT NULL ORDER BY R.id, O.n, M.n, V.rang;

INSERT INTO "prj[*P*]".res_pos (idrapport, "position", idor, idmc, idurl, urldet, titre)
SELECT R.id, V.rang, O.id, M.id, U.id, U.adresse || '/page-' || M.n, 'Page ' || M.n
FROM ex_rapports R JOIN ex_moteurs O ON O.genre = R.genre CROSS JOIN ex_mots M CROSS JOIN ex_adresses U
CROSS JOIN LATERAL (SELECT (M.n * 7 + O.n * 13 + U.n * 29 + R.r * 3) % 120 + 1 AS rang) V
WHERE R.genre = 'POS' AND V.rang <= 100 AND (M.n > 10 OR O.n > 3 OR U.n > 3) ORDER BY R.id, O.n, M.n, U.n;
