-- IDPROJET entier, IDRAPPORT entier
UPDATE commun.tache SET nberr = 0, recolte = arret IS NOT NULL
WHERE idpr = [*IDPROJET*] AND idr = [*IDRAPPORT*] AND (nberr <> 0 OR (arret IS NOT NULL) <> recolte)
