-- IDPROJ entier, IDANA entier, ETATS brut {SELECT 1 AS idp, '' AS titre, '' AS meta, '' AS premierH1, 0 AS nbLienCasse, '' AS etatTitre, '' AS etatMeta, '' AS etatH1} -> idp, urlD, etat, pr, titre, meta, premierH1, nbfacbloq, etatTitre, etatMeta, etatH1, nbLienCasse, prof, lr, nble, nblsnof, nbls, nblsext, mcs
SELECT P.idp, P.url AS urlD, P.etat, coalesce(P.pr, -2) AS pr, E.titre, E.meta, E.premierH1, P.nbfacbloq, E.etatTitre,
  E.etatMeta, E.etatH1, E.nbLienCasse, P.prof, P.lr, P.nble, N.nb AS nblsnof, P.nbls, P.nblsext,
  array_to_string(ARRAY(
    SELECT (SELECT mc FROM "cr[*IDPROJ*]-[*IDANA*]".mc WHERE idm = O.idm) FROM "cr[*IDPROJ*]-[*IDANA*]".occmc O
    WHERE O.idp = P.idp ORDER BY O.d DESC NULLS LAST, O.idm LIMIT 5), ', ') AS mcs
FROM "cr[*IDPROJ*]-[*IDANA*]".page P JOIN ([*ETATS*]) E USING (idp)
LEFT JOIN (SELECT ids, sum(nb) AS nb FROM (
             SELECT ids, nb FROM "cr[*IDPROJ*]-[*IDANA*]".link WHERE nof
             UNION ALL SELECT ids, nb FROM "cr[*IDPROJ*]-[*IDANA*]".link_ext WHERE nof) L GROUP BY ids) N ON N.ids = P.idp
ORDER BY coalesce(P.lr, 0) DESC, P.url COLLATE "C"
