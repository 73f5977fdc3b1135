-- IDPROJET entier, IDPROFIL entier, IDRAPPORT entier, PRIVE booleen
INSERT INTO "cr[*IDPROJET*]-[*IDPROFIL*]".crawl (idr, etape, prive)
SELECT id, 'AS', [*PRIVE*] FROM "prj[*IDPROJET*]".rapports WHERE id = [*IDRAPPORT*]
