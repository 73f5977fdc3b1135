-- IDPROJET entier, ID entier -> idor
SELECT idor FROM "prj[*IDPROJET*]".profil_or WHERE idprofil = [*ID*] ORDER BY idor
