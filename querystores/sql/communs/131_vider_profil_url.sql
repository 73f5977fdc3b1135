-- IDPROJET entier, IDPROFIL entier
DELETE FROM "prj[*IDPROJET*]".profil_url WHERE idprofil = [*IDPROFIL*]
