-- IDPROJET entier, IDRAPPORT entier
UPDATE commun.tache SET pause = 'O' WHERE idpr = [*IDPROJET*] AND idr = [*IDRAPPORT*]
