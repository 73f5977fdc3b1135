-- IDPROJET entier, IDPROFIL entier
COPY "cr[*IDPROJET*]-[*IDPROFIL*]".tmp_link_ext (ids, dest, texte, nb, nof) FROM STDIN
