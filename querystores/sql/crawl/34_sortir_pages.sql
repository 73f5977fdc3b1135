-- IDPROJET entier, IDPROFIL entier
COPY (SELECT idp, etat FROM "cr[*IDPROJET*]-[*IDPROFIL*]".page ORDER BY idp) TO STDOUT
