-- IDPROJET entier, IDPROFIL entier -> id, incomplet
-- The one being closed is among them.
SELECT id, EXISTS (SELECT FROM "prj[*IDPROJET*]".reqlisting WHERE idr = R.id AND etat IN ('AT', 'EC', 'ER')) AS incomplet
FROM "prj[*IDPROJET*]".rapports R WHERE idprofil = [*IDPROFIL*] ORDER BY id DESC LIMIT 2
