-- IDPROJET entier, IDPROFIL entier, IDRAPPORT entier -> etape, prive
SELECT etape, prive FROM "cr[*IDPROJET*]-[*IDPROFIL*]".crawl WHERE idr = [*IDRAPPORT*]
