-- IDPROJ entier, IDANA entier, IDM entier, MOTIF texte, COND brut {AND true}, LIMIT entier, OFFS entier -> d, idp, urlD, etat, lr, prof, dtot
SELECT R.*, (SELECT sum(d::float8) FROM "cr[*IDPROJ*]-[*IDANA*]".occmc WHERE idp = R.idp) AS dtot FROM (
SELECT coalesce(O.d, 0) AS d, P.idp, P.url AS urlD, P.etat, P.lr, P.prof
FROM "cr[*IDPROJ*]-[*IDANA*]".occmc O JOIN "cr[*IDPROJ*]-[*IDANA*]".page P USING (idp)
WHERE O.idm = [*IDM*] AND P.etat <> 0 AND P.url ~ [*MOTIF*] [*COND*]
ORDER BY 1 DESC, 2 LIMIT [*LIMIT*] OFFSET [*OFFS*]) R
ORDER BY d DESC, idp
