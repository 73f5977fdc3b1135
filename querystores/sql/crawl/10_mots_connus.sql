-- IDPROJET entier, IDPROFIL entier, APRES entier, NB entier {10} -> mc
SELECT mc FROM "cr[*IDPROJET*]-[*IDPROFIL*]".mc WHERE idm > [*APRES*] AND idm <= [*APRES*] + [*NB*] ORDER BY idm
