-- ID entier, IDPROJET entier -> id, etat
SELECT id, etat::text FROM "prj[*IDPROJET*]".rapports WHERE idprofil = [*ID*] ORDER BY id DESC LIMIT 1
