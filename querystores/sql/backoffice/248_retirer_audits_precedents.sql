-- IDPROJET entier, IDPROFIL entier, IDRAPPORT entier
-- The crawl schema holds one crawl: the last.
DELETE FROM "prj[*IDPROJET*]".rapports WHERE idprofil = [*IDPROFIL*] AND id < [*IDRAPPORT*]
