-- IDPROFIL entier, IDPROJET entier, DATE date
UPDATE "prj[*IDPROJET*]".profils SET prochain = [*DATE*] WHERE id = [*IDPROFIL*]
