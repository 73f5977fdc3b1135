-- IDPROJET entier, IDPROFIL entier
COPY "cr[*IDPROJET*]-[*IDPROFIL*]".link (ids, idd, texte, nb, nof) FROM STDIN
