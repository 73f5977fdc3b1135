-- IDPROJET entier, IDPROFIL entier
COPY "cr[*IDPROJET*]-[*IDPROFIL*]".redirect (idpage, status, page) FROM STDIN
