-- IDPROJ entier, IDANA entier
INSERT INTO "cr[*IDPROJ*]-[*IDANA*]".cache_liancre (ancre, nbl, nbps, nbpd, lr)
SELECT L.texte COLLATE "C", sum(L.nb), count(DISTINCT L.ids), count(DISTINCT L.idd),
  coalesce(sum(S.lr::float8 / nullif(S.nbls, 0)), 0)
FROM "cr[*IDPROJ*]-[*IDANA*]".link L JOIN "cr[*IDPROJ*]-[*IDANA*]".page S ON S.idp = L.ids GROUP BY 1
