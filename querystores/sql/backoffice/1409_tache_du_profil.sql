-- IDPROJET entier, IDPROFIL entier -> idpr, idpro, idr, type, etape, pause, dcrea, arret, datedepart, suivie
SELECT idpr, idpro, idr, type, etape, pause, dcrea, arret, datedepart, suivie FROM commun.tache
WHERE idpr = [*IDPROJET*] AND idpro = [*IDPROFIL*]
