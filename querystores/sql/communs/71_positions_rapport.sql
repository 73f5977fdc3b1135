-- IDPROJ entier, IDRAP entier -> position, idor, idmc, idurl, urldet, titre
SELECT "position", idor, idmc, idurl, urldet, titre FROM "prj[*IDPROJ*]".res_pos
WHERE idrapport = [*IDRAP*] ORDER BY "position", idor, idmc, idurl, urldet
