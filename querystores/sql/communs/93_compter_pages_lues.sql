-- IDPROJET entier, IDPROFIL entier -> nb
SELECT count(*) AS nb FROM "cr[*IDPROJET*]-[*IDPROFIL*]".page WHERE etat <> 0
