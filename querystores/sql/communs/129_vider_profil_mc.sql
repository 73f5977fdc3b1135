-- IDPROJET entier, IDPROFIL entier
DELETE FROM "prj[*IDPROJET*]".profil_mc WHERE idprofil = [*IDPROFIL*];
UPDATE "prj[*IDPROJET*]".profils SET motscles = 0 WHERE id = [*IDPROFIL*]
