-- NUMPRJ entier, IDS entiers, CLES textes
INSERT INTO "prj[*NUMPRJ*]".analytics_raprochementmc (idmc, idmcana)
SELECT M.id, A.idmcana FROM unnest([*IDS*], [*CLES*]) AS M (id, cle)
JOIN "prj[*NUMPRJ*]".analytics_mcana A ON lower(btrim(translate(A.mc, '’‑', '''-'))) = M.cle ON CONFLICT DO NOTHING
