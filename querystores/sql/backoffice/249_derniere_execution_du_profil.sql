-- NOW date, VARIATION entier, IDPROJET entier, IDPROFIL entier
UPDATE "prj[*IDPROJET*]".profils SET dernier = [*NOW*], variation = [*VARIATION*] WHERE id = [*IDPROFIL*]
