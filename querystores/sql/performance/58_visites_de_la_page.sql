-- NUMPRJ entier, RECUPS entiers, URL texte -> idor, idmc, nbv
SELECT V.idorana AS idor, M.idmc, sum(V.nbvisits) AS nbv
FROM "prj[*NUMPRJ*]".analytics_valurlormc V JOIN "prj[*NUMPRJ*]".analytics_raprochementmc M ON M.idmcana = V.idmcana
WHERE V.idrecupana = ANY ([*RECUPS*]) AND V.urlana IN (rtrim([*URL*], '/'), rtrim([*URL*], '/') || '/') GROUP BY 1, 2
