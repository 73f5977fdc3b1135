-- NUMPRJ entier, RECUPS entiers -> idmc, nbv, nbg, nbt
SELECT M.idmc, sum(V.nbvisits) AS nbv, sum(V.nbgoalcompletionsall) AS nbg, sum(V.nbtransactionrevenue::double precision) AS nbt
FROM "prj[*NUMPRJ*]".analytics_valormc V JOIN "prj[*NUMPRJ*]".analytics_raprochementmc M ON M.idmcana = V.idmcana
WHERE V.idrecupana = ANY ([*RECUPS*]) GROUP BY 1
