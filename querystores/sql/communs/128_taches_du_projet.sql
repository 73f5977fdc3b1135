-- IDPROJ entier -> idpro, etape, idr, type
SELECT idpro, etape, idr, type FROM commun.tache WHERE idpr = [*IDPROJ*] ORDER BY idpro
