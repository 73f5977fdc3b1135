-- NUMPRJ entier, IDMC entier, IDOR entier, IDURL entier -> datestart, nbvisits, nbgoalcompletionsall, nbtransactionrevenue
SELECT R.datestart, sum(V.nbvisits) AS nbvisits, sum(V.nbgoalcompletionsall) AS nbgoalcompletionsall,
       sum(V.nbtransactionrevenue::double precision) AS nbtransactionrevenue
FROM "prj[*NUMPRJ*]".analytics_recup R JOIN "prj[*NUMPRJ*]".analytics_valormc V ON V.idrecupana = R.id
JOIN "prj[*NUMPRJ*]".analytics_raprochementmc M ON M.idmcana = V.idmcana
WHERE R.type = 1 AND R.idsite = [*IDURL*] AND V.idorana = [*IDOR*] AND M.idmc = [*IDMC*]
GROUP BY 1 ORDER BY 1
