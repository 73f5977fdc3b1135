-- NUMPRJ entier, IDR entier, IDU entier -> idor, idmc, position, score, urldet
SELECT idor, idmc, "position", score, urldet FROM "prj[*NUMPRJ*]".res_pos
WHERE idrapport = [*IDR*] AND idurl = [*IDU*] ORDER BY "position", idor, idmc
