-- NUMPRJ entier, CONDRECUP brut {false OR V.idrecupana=3} -> id, idmc, vis, rev, obj
SELECT V.idorana AS id, M.idmc, sum(V.nbvisits) AS vis, sum(V.nbtransactionrevenue::double precision) AS rev,
       sum(V.nbgoalcompletionsall) AS obj
FROM "prj[*NUMPRJ*]".analytics_valormc V JOIN "prj[*NUMPRJ*]".analytics_raprochementmc M ON M.idmcana = V.idmcana
WHERE ([*CONDRECUP*]) GROUP BY 1, 2 ORDER BY 1, 2
