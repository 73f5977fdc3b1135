-- IDPROJET entier, IDRAPPORT entier
UPDATE commun.tache SET nberr = 0 WHERE idpr = [*IDPROJET*] AND idr = [*IDRAPPORT*] AND nberr <> 0
