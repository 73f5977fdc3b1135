-- IDP entier, IDA entier, IDR entier -> id
-- An audit that doesn't run and whose crawl belongs to this report.
SELECT id FROM "prj[*IDP*]".profils
WHERE id = [*IDA*] AND typ = 'ANS' AND NOT EXISTS (SELECT FROM commun.tache WHERE idpr = [*IDP*] AND idpro = [*IDA*])
  AND [*IDR*] = (SELECT max(id) FROM "prj[*IDP*]".rapports WHERE idprofil = [*IDA*])
