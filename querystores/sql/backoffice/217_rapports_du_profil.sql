-- IDPROJET entier, IDPROFIL entier -> id, incomplet
-- The one being closed is among them. Both are chosen first, or the requests of all reports would be read.
SELECT id, EXISTS (SELECT FROM "prj[*IDPROJET*]".reqlisting WHERE idr = R.id AND etat IN ('AT', 'EC', 'ER')) AS incomplet
FROM (SELECT id FROM "prj[*IDPROJET*]".rapports WHERE idprofil = [*IDPROFIL*] ORDER BY id DESC LIMIT 2) R ORDER BY id DESC
