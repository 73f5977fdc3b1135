-- IDPROJET entier, IDPROFIL entier, APRES entier, NB entier {10} -> idp, url, redirections
SELECT idp, url, redirections FROM "cr[*IDPROJET*]-[*IDPROFIL*]".page
WHERE idp > [*APRES*] AND idp <= [*APRES*] + [*NB*] AND etat = 0 ORDER BY idp
