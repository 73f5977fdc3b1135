-- IDPROJET entier, IDPROFIL entier
INSERT INTO "cr[*IDPROJET*]-[*IDPROFIL*]".fichier (url)
SELECT dest FROM "cr[*IDPROJET*]-[*IDPROFIL*]".tmp_link WHERE fichier
EXCEPT SELECT url FROM "cr[*IDPROJET*]-[*IDPROFIL*]".fichier
