-- IDPROJET entier, IDPROFIL entier
COPY "cr[*IDPROJET*]-[*IDPROFIL*]".duplicateh1 (idp, h1, ordre) FROM STDIN
