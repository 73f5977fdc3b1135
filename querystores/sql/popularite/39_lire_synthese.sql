-- IDPROJ entier, IDRAP entier -> typeval, ids, nbliens, nbsitesliants, linkjuice, tauxliensprofonds, nbpagesliees, dispersion, nbancres, diversiteancres
SELECT typeval, ids, nbliens, nbsitesliants, linkjuice, tauxliensprofonds, nbpagesliees, dispersion, nbancres,
       diversiteancres
FROM "prj[*IDPROJ*]".res_notosynthese WHERE idr = [*IDRAP*]
