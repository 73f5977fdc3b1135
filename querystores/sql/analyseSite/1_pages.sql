-- IDPROJ entier, IDANA entier, COND brut {AND true}, MOTIF texte, ORDBY brut {lr}, LIMIT entier, OFFS entier -> idp, urlD, etat, nbls, nble, nblsext, prof, lr, pr, nbfacbloq
SELECT P.idp, P.url AS urlD, P.etat, coalesce(P.nbls, 0) AS nbls, coalesce(P.nble, 0) AS nble,
  coalesce(P.nblsext, 0) AS nblsext, coalesce(P.prof, 0) AS prof, coalesce(P.lr, 0) AS lr, coalesce(P.pr, -2) AS pr,
  coalesce(P.nbfacbloq, 0) AS nbfacbloq
FROM "cr[*IDPROJ*]-[*IDANA*]".page P WHERE P.etat <> 0 AND P.url ~ [*MOTIF*] [*COND*]
ORDER BY [*ORDBY*], P.url COLLATE "C" LIMIT [*LIMIT*] OFFSET [*OFFS*]
