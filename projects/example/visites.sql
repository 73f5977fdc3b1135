-- Four retrievals a week: by keyword, by page, by page and keyword, totals.
INSERT INTO "prj[*P*]".analytics_recup (datestart, dateend, type, idsite)
SELECT S.lundi, S.lundi + 6, k, (SELECT id FROM ex_adresses WHERE n = 1)
FROM (SELECT date_trunc('week', [*NOW*]::timestamp)::date - 7 * (14 - n) AS lundi FROM generate_series(1, 13) AS n) S
CROSS JOIN generate_series(1, 4) AS k ORDER BY 1, 3;
INSERT INTO "prj[*P*]".analytics_mcana (mc) SELECT mot_cle FROM ex_visites GROUP BY 1 ORDER BY min(ligne);

CREATE TEMP TABLE ex_semaines ON COMMIT DROP AS
SELECT R.id, R.type, O.id AS idor, M.idmcana, V.page, S.visites::integer AS visites, V.objectifs::integer AS objectifs,
       S.visites::real * V.revenu::real AS revenu
FROM ex_visites V JOIN "prj[*P*]".analytics_mcana M ON M.mc = V.mot_cle
JOIN ex_moteurs O ON O.genre = 'POS' AND O.n = V.moteur::integer
CROSS JOIN LATERAL unnest(ARRAY[s1, s2, s3, s4, s5, s6, s7, s8, s9, s10, s11, s12, s13]) WITH ORDINALITY AS S (visites, n)
JOIN (SELECT id, type, dense_rank() OVER (ORDER BY datestart) AS n FROM "prj[*P*]".analytics_recup) R ON R.n = S.n;
INSERT INTO "prj[*P*]".analytics_valormc (idrecupana, idorana, idmcana, nbvisits, nbtransactionrevenue, nbgoalcompletionsall)
SELECT id, idor, idmcana, sum(visites), sum(revenu), sum(objectifs) FROM ex_semaines WHERE type = 1 GROUP BY 1, 2, 3;
INSERT INTO "prj[*P*]".analytics_valurl (idrecupana, urlana, nbvisits, nbtransactionrevenue, nbgoalcompletionsall)
SELECT id, page, sum(visites), sum(revenu), sum(objectifs) FROM ex_semaines WHERE type = 2 GROUP BY 1, 2;
INSERT INTO "prj[*P*]".analytics_valurlormc (idrecupana, urlana, idorana, idmcana, nbvisits)
SELECT id, page, idor, idmcana, sum(visites) FROM ex_semaines WHERE type = 3 GROUP BY 1, 2, 3, 4;
INSERT INTO "prj[*P*]".analytics_valvisite (idrecupana, nbvisits, nbtransactionrevenue, nbgoalcompletionsall)
SELECT id, sum(visites), sum(revenu), sum(objectifs) FROM ex_semaines WHERE type = 4 GROUP BY 1;

INSERT INTO "prj[*P*]".analytics_raprochementmc (idmc, idmcana)
SELECT M.id, A.idmcana FROM "prj[*P*]".mc M JOIN "prj[*P*]".analytics_mcana A
ON lower(btrim(commun.clair(M.mc, [*CLE*]))) = lower(btrim(A.mc)) ON CONFLICT DO NOTHING;
