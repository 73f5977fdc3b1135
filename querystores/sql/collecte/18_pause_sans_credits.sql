-- IDPROJET entier, IDRAPPORT entier
UPDATE commun.tache SET pause = 'C' WHERE idpr = [*IDPROJET*] AND idr = [*IDRAPPORT*] AND pause = 'N'
