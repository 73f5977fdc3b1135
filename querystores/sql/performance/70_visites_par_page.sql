-- NUMPRJ entier, RECUPS entiers -> urlana, nbv, nbg, nbt
-- A page counts once, with its last "/" or without.
SELECT min(V.urlana) AS urlana, sum(V.nbvisits) AS nbv,
       CASE WHEN count(*) = count(V.nbgoalcompletionsall) THEN sum(V.nbgoalcompletionsall) END AS nbg,
       sum(V.nbtransactionrevenue::double precision) AS nbt
FROM "prj[*NUMPRJ*]".analytics_valurl V WHERE V.idrecupana = ANY ([*RECUPS*]) GROUP BY rtrim(V.urlana, '/')
