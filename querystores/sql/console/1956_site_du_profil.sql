-- IDPROJET entier, IDPROFIL entier, IDURL entier -> idurl
SELECT idurl FROM "prj[*IDPROJET*]".profil_url WHERE idprofil = [*IDPROFIL*] AND idurl = [*IDURL*]
