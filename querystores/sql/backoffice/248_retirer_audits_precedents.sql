-- IDPROJET entier, IDPROFIL entier
-- The crawl schema holds one crawl: the last.
DELETE FROM "prj[*IDPROJET*]".rapports WHERE idprofil = [*IDPROFIL*] AND id <> (
  SELECT id FROM "prj[*IDPROJET*]".rapports WHERE idprofil = [*IDPROFIL*] ORDER BY date DESC, id DESC LIMIT 1)
