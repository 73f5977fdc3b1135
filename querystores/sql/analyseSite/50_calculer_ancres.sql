-- IDPROJ entier, IDANA entier
-- Counting distinct pages in the grouping itself would sort all links by their text.
-- The column lr stays empty: nothing shows an anchor's juice, and it would take a third of the time.
INSERT INTO "cr[*IDPROJ*]-[*IDANA*]".cache_liancre (ancre, nbl, nbps, nbpd)
SELECT texte, nb, (SELECT count(DISTINCT idp) FROM unnest(liantes) idp), (SELECT count(DISTINCT idp) FROM unnest(liees) idp)
FROM (SELECT texte COLLATE "C", sum(nb) AS nb, array_agg(ids) AS liantes, array_agg(idd) AS liees
      FROM "cr[*IDPROJ*]-[*IDANA*]".link GROUP BY 1) A
