-- IDPROJET entier, IDPROFIL entier
COPY (SELECT ids, idd, nof::integer FROM "cr[*IDPROJET*]-[*IDPROFIL*]".link ORDER BY ids) TO STDOUT
