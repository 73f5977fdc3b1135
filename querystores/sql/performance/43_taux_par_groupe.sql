-- NBOR brut {3}, CONDOR brut {AND RESPOS.idor=53}, URL entier, CONDPOS brut {<11}, IDPROJ entier, IDRAP entier -> IDGR, nb
SELECT G.idg AS idgr, round(count(DISTINCT (RESPOS.idor, RESPOS.idmc)) FILTER (WHERE RESPOS.idor IS NOT NULL)
                            * 100::double precision / nullif([*NBOR*] * count(DISTINCT G.idmc), 0))::integer AS nb
FROM "prj[*IDPROJ*]".rapport_mc M JOIN "prj[*IDPROJ*]".groupemc_detail G ON G.idmc = M.idmc
LEFT JOIN "prj[*IDPROJ*]".res_pos RESPOS ON RESPOS.idrapport = M.idrapport AND RESPOS.idmc = M.idmc
  AND RESPOS.idurl = [*URL*] AND RESPOS."position" [*CONDPOS*] [*CONDOR*]
WHERE M.idrapport = [*IDRAP*] GROUP BY 1 ORDER BY 1
