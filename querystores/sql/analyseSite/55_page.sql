-- IDPROJ entier, IDANA entier, IDP entier -> urlD, lr, prof, etat, titre, meta, nbTitre, nbMeta
SELECT P.url AS urlD, P.lr, P.prof, P.etat, T.titre, T.meta,
  (SELECT count(*) FROM "cr[*IDPROJ*]-[*IDANA*]".duplicatetitremeta WHERE titre = T.titre) AS nbTitre,
  (SELECT count(*) FROM "cr[*IDPROJ*]-[*IDANA*]".duplicatetitremeta WHERE meta = T.meta) AS nbMeta
FROM "cr[*IDPROJ*]-[*IDANA*]".page P LEFT JOIN "cr[*IDPROJ*]-[*IDANA*]".duplicatetitremeta T USING (idp)
WHERE P.idp = [*IDP*]
