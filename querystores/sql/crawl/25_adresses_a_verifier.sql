-- IDPROJET entier, IDPROFIL entier, TABLE brut {pageext}, APRES entier, NB entier {10} -> idp, url
SELECT idp, url FROM "cr[*IDPROJET*]-[*IDPROFIL*]".[*TABLE*] WHERE idp > [*APRES*] AND etat = 0 ORDER BY idp LIMIT [*NB*]
