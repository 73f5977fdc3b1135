-- IDPROJ entier, IDPROF entier, IDR entier -> etape
SELECT etape FROM commun.tache WHERE idpr = [*IDPROJ*] AND idpro = [*IDPROF*] AND idr = [*IDR*]
