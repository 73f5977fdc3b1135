-- IDPROJET entier, ID entier -> idor, pays
SELECT idor, pays FROM "prj[*IDPROJET*]".profil_or WHERE idprofil = [*ID*] ORDER BY idor
