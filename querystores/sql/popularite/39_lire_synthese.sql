-- IDPROJ entier, IDRAP entier, IDPREC entier -> typeval, ids, nbliens, nbsitesliants, linkjuice, tauxliensprofonds, nbpagesliees, dispersion, nbancres, diversiteancres
-- What was gained and lost is known of the sites that the report before covered too.
SELECT typeval, ids, nbliens, nbsitesliants, linkjuice, tauxliensprofonds, nbpagesliees, dispersion, nbancres,
       diversiteancres
FROM "prj[*IDPROJ*]".res_notosynthese
WHERE idr = [*IDRAP*]
  AND (typeval = 'T' OR ids IN (SELECT idurl FROM "prj[*IDPROJ*]".rapport_url WHERE idrapport = [*IDPREC*]))
