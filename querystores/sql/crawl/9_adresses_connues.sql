-- IDPROJET entier, IDPROFIL entier, APRES entier, NB entier {10} -> url
SELECT url FROM "cr[*IDPROJET*]-[*IDPROFIL*]".page WHERE idp > [*APRES*] AND idp <= [*APRES*] + [*NB*] ORDER BY idp
