-- IDPROJET entier, IDPROFIL entier
DELETE FROM "prj[*IDPROJET*]".profil_or WHERE idprofil = [*IDPROFIL*];
UPDATE "prj[*IDPROJET*]".profils SET ors = 0 WHERE id = [*IDPROFIL*]
