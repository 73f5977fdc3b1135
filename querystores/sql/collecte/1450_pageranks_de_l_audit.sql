-- IDPROJET entier, IDPROFIL entier
UPDATE "cr[*IDPROJET*]-[*IDPROFIL*]".page SET pr = -1 WHERE pr = -2
