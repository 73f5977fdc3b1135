-- NUMPRJ entier, RECUPS entiers, IDMC entier -> idor, nbv, nbg, nbt
SELECT V.idorana AS idor, sum(V.nbvisits) AS nbv, sum(V.nbgoalcompletionsall) AS nbg, sum(V.nbtransactionrevenue::double precision) AS nbt
FROM "prj[*NUMPRJ*]".analytics_valormc V JOIN "prj[*NUMPRJ*]".analytics_raprochementmc M ON M.idmcana = V.idmcana
WHERE V.idrecupana = ANY ([*RECUPS*]) AND M.idmc = [*IDMC*] GROUP BY 1
