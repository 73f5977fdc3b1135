-- IDPROJET entier, IDPROFIL entier
INSERT INTO "cr[*IDPROJET*]-[*IDPROFIL*]".link (ids, idd, texte, nb, nof)
SELECT L.ids, P.idp, L.texte, L.nb, L.nof
FROM "cr[*IDPROJET*]-[*IDPROFIL*]".tmp_link L JOIN "cr[*IDPROJET*]-[*IDPROFIL*]".page P ON P.url = L.dest
