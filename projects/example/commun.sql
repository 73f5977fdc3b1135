-- What every finished run of a collecting analysis leaves: its report with what it covered, and its requests.
INSERT INTO "prj[*P*]".rapport_mc (idrapport, idmc, nbrzone)
SELECT R.id, M.id, coalesce(K.volume::integer, M.n * 37 % 1000)
FROM ex_rapports R CROSS JOIN ex_mots M LEFT JOIN ex_mots_cles K ON K.n::integer = M.n
WHERE R.genre IN ('POS', 'LEAD') ORDER BY R.id, M.n;

INSERT INTO "prj[*P*]".rapport_or (idrapport, idor, nom)
SELECT R.id, O.id, O.nom FROM ex_rapports R JOIN ex_moteurs O ON O.genre = R.genre ORDER BY R.id, O.id;

INSERT INTO "prj[*P*]".rapport_url (idrapport, idurl, pr)
SELECT R.id, U.id, CASE WHEN R.genre = 'NOT' THEN coalesce(S.pr::integer, -1) ELSE -2 END
FROM ex_rapports R CROSS JOIN ex_adresses U LEFT JOIN ex_sites S ON S.n::integer = U.n
WHERE R.genre IN ('POS', 'NOT', 'PRES') ORDER BY R.id, U.n;

INSERT INTO "prj[*P*]".reqlisting (idr, idor, idmc, prof, type, etat)
SELECT R.id, O.id, M.id, R.prof, CASE R.genre WHEN 'POS' THEN 'PO' ELSE 'AC' END,
       CASE WHEN R.genre = 'POS' AND R.r = 1 AND E.moteur IS NOT NULL THEN 'ER' ELSE 'FI' END
FROM ex_rapports R JOIN ex_moteurs O ON O.genre = R.genre CROSS JOIN ex_mots M
LEFT JOIN ex_echecs E ON E.moteur::integer = O.n AND E.mot_cle::integer = M.n
WHERE R.genre IN ('POS', 'LEAD') ORDER BY R.id, O.n, M.n;

INSERT INTO "prj[*P*]".reqlisting (idr, idor, idurl, prof, type, etat)
SELECT R.id, O.id, U.id, R.prof, CASE R.genre WHEN 'NOT' THEN 'BL' ELSE 'IN' END, 'FI'
FROM ex_rapports R JOIN ex_moteurs O ON O.genre = R.genre CROSS JOIN ex_adresses U
WHERE R.genre IN ('NOT', 'PRES') ORDER BY R.id, O.n, U.n;

INSERT INTO "prj[*P*]".reqinfo (idr, idor, idurl, nb)
SELECT R.id, O.id, U.id, (CASE R.r WHEN 1 THEN A.dernier ELSE A.precedent END)::integer
FROM ex_rapports R JOIN ex_moteurs O ON O.genre = R.genre
JOIN ex_annonces A ON A.genre = R.genre AND A.moteur = O.code
JOIN ex_adresses U ON U.n = A.site::integer ORDER BY R.id, O.n, U.n;
