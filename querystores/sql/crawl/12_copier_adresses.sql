-- IDPROJET entier, IDPROFIL entier
COPY "cr[*IDPROJET*]-[*IDPROFIL*]".page (idp, url, etat, redirections) FROM STDIN
