-- IDPROJET entier, IDPROFIL entier -> id
SELECT id FROM "prj[*IDPROJET*]".rapports WHERE idprofil = [*IDPROFIL*] AND etat = 'F' ORDER BY id DESC LIMIT 1
