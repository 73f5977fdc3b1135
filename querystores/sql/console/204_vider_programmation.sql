-- IDPROJET entier, IDPROFIL entier
UPDATE "prj[*IDPROJET*]".profils SET programmation = '', prochain = NULL WHERE id = [*IDPROFIL*]
