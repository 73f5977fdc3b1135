-- IDPROJET entier, IDPROFIL entier
COPY "cr[*IDPROJET*]-[*IDPROFIL*]".tmp_link (ids, dest, texte, nb, nof, fichier) FROM STDIN
