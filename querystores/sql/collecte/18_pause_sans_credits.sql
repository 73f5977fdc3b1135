-- IDPROJET entier, IDRAPPORT entier, UTC date
UPDATE commun.tache
SET pause = 'C', arret = CASE WHEN recolte OR arret IS NULL THEN [*UTC*] ELSE arret END, recolte = false
WHERE idpr = [*IDPROJET*] AND idr = [*IDRAPPORT*] AND pause = 'N'
