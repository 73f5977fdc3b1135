-- CONDOR brut {AND R.idor=53}, NBMAX brut {3 * 10}, FROMGMC brut {}, CONDGMC brut {}, IDGMC entier, IDPROJ entier, IDRAP entier, CONDPOS brut {<11} -> idurl, nb
SELECT R.idurl, coalesce(round(count(DISTINCT (R.idor, R.idmc)) * 100::double precision / nullif(([*NBMAX*])::double precision, 0)), 0)::integer AS nb
FROM "prj[*IDPROJ*]".res_pos R [*FROMGMC*]
WHERE R.idrapport = [*IDRAP*] AND R."position" [*CONDPOS*] [*CONDOR*] [*CONDGMC*]
GROUP BY R.idurl ORDER BY 1
