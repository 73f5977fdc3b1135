-- NUMPRJ entier
INSERT INTO "prj[*NUMPRJ*]".analytics_raprochementmc (idmc, idmcana)
SELECT M.id, A.idmcana FROM "prj[*NUMPRJ*]".mc M JOIN "prj[*NUMPRJ*]".analytics_mcana A
ON lower(btrim(commun.clair(M.mc, [*CLE*]))) = lower(btrim(A.mc)) ON CONFLICT DO NOTHING
