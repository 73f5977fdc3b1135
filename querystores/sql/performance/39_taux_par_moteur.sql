-- URL entier, NBMAX brut {3 * 10}, FROMGMC brut {}, CONDGMC brut {}, IDGMC entier, IDPROJ entier, IDRAP entier, CONDPOS brut {<11} -> idor, nb
SELECT R.idor, coalesce(round(count(DISTINCT R.idmc) * 100::double precision / nullif(([*NBMAX*])::double precision, 0)), 0)::integer AS nb
FROM "prj[*IDPROJ*]".res_pos R [*FROMGMC*]
WHERE R.idrapport = [*IDRAP*] AND R.idurl = [*URL*] AND R."position" [*CONDPOS*] [*CONDGMC*]
GROUP BY R.idor ORDER BY 1
