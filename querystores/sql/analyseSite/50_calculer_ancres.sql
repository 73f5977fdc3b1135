-- IDPROJ entier, IDANA entier
-- Counting distinct pages in the grouping itself would sort all links by their text.
INSERT INTO "cr[*IDPROJ*]-[*IDANA*]".cache_liancre (ancre, nbl, nbps, nbpd, lr)
SELECT texte, nb, (SELECT count(DISTINCT idp) FROM unnest(liantes) idp),
  (SELECT count(DISTINCT idp) FROM unnest(liees) idp), coalesce(lr, 0)
FROM (SELECT L.texte COLLATE "C", sum(L.nb) AS nb, array_agg(L.ids) AS liantes, array_agg(L.idd) AS liees,
        sum(S.lr::float8 / nullif(S.nbls, 0)) AS lr
      FROM "cr[*IDPROJ*]-[*IDANA*]".link L JOIN "cr[*IDPROJ*]-[*IDANA*]".page S ON S.idp = L.ids GROUP BY 1) A
