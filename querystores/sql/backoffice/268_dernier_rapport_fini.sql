-- IDPROJET entier, IDPROFIL entier, IDRAPPORT entier -> id
-- With -1 the newest one.
SELECT id FROM "prj[*IDPROJET*]".rapports
WHERE idprofil = [*IDPROFIL*] AND etat = 'F' AND [*IDRAPPORT*] IN (id, -1) ORDER BY id DESC LIMIT 1
