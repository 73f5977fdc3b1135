-- IDPROJET entier, IDPROFIL entier
COPY "cr[*IDPROJET*]-[*IDPROFIL*]".occmc (idp, idm, oc, d) FROM STDIN
