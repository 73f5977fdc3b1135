-- IDPROJ entier, IDANA entier -> id
-- The tables hold the newest report alone, or what a later run left that was given up.
SELECT id FROM (SELECT id, etat FROM "prj[*IDPROJ*]".rapports WHERE idprofil = [*IDANA*] ORDER BY id DESC LIMIT 1) R
WHERE etat = 'F' AND NOT EXISTS (SELECT FROM "cr[*IDPROJ*]-[*IDANA*]".crawl WHERE idr > R.id)
