-- IDPROJET entier, IDPROFIL entier
COPY "cr[*IDPROJET*]-[*IDPROFIL*]".p_tmc (idp, m, oc, d) FROM STDIN
