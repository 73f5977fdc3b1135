-- DEPUIS date
-- Nothing ran since then. A run that has stood still for longer keeps its moment.
UPDATE commun.tache SET arret = [*DEPUIS*], recolte = false
WHERE idpr <> -1 AND idr > 0 AND arret IS NULL AND etape NOT IN ('AT', 'FI')
