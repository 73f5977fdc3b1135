-- IDPROJ entier, IDRAP1 entier -> idor, idmc, meilleur, posact, posprec, datemeilleur, idurl, etat
SELECT idor, idmc, meilleur, posact, posprec, datemeilleur, idurl, etat::text
FROM "prj[*IDPROJ*]".cache_meilpos WHERE idrapport = [*IDRAP1*] ORDER BY idurl, idor, idmc
