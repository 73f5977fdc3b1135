-- IDPROJ entier, IDRAP1 entier, IDRAP2 entier -> idrapport
SELECT idrapport FROM "prj[*IDPROJ*]".cache_meilposprec WHERE idrapport = [*IDRAP1*] AND idrapportprec = [*IDRAP2*]
