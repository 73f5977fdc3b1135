-- IDPROJET entier, IDRAPPORT entier -> fait
SELECT fait FROM commun.tache WHERE idpr = [*IDPROJET*] AND idr = [*IDRAPPORT*]
