-- NUMPRJ entier, RECUPS entiers -> urlana, nbv, nbg, nbt
SELECT V.urlana, sum(V.nbvisits) AS nbv, sum(V.nbgoalcompletionsall) AS nbg, sum(V.nbtransactionrevenue::double precision) AS nbt
FROM "prj[*NUMPRJ*]".analytics_valurl V WHERE V.idrecupana = ANY ([*RECUPS*]) GROUP BY 1
