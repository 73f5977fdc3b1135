-- IDPROJET entier, IDPROFIL entier -> idpr, idpro, idr, type, etape, pause, arret, suivie
SELECT idpr, idpro, idr, type, etape, pause, arret, suivie FROM commun.tache
WHERE idpr = [*IDPROJET*] AND idpro = [*IDPROFIL*]
