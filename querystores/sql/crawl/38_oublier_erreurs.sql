-- IDPROJET entier, IDPROFIL entier, TABLE brut {page}, ETAT entier
UPDATE "cr[*IDPROJET*]-[*IDPROFIL*]".[*TABLE*] SET etat = 0 WHERE etat = [*ETAT*]
