-- IDPROJET entier, IDPROFIL entier -> id
-- The one being closed is among them.
SELECT id FROM "prj[*IDPROJET*]".rapports WHERE idprofil = [*IDPROFIL*] ORDER BY date DESC, id DESC LIMIT 2
