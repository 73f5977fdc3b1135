-- IDPROJET entier, IDPROFIL entier, NBR entier
UPDATE "prj[*IDPROJET*]".profils SET nbr = [*NBR*] WHERE id = [*IDPROFIL*]
