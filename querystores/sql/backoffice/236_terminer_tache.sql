-- IDPROJET entier, IDRAPPORT entier
UPDATE commun.tache SET etape = 'FI', pause = 'N' WHERE idpr = [*IDPROJET*] AND idr = [*IDRAPPORT*]
