-- IDPROJET entier, IDPROFIL entier, ETAPE texte
UPDATE "cr[*IDPROJET*]-[*IDPROFIL*]".crawl SET etape = [*ETAPE*]
