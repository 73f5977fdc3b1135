-- DEPUIS date
-- Nothing ran since then. A run that has stood still for longer keeps its moment; where a worker has met the lost
-- connections first, the run seems to have stopped just now.
UPDATE commun.tache SET arret = [*DEPUIS*], recolte = false
WHERE idpr <> -1 AND idr > 0 AND (arret IS NULL OR arret > [*DEPUIS*]) AND etape NOT IN ('AT', 'FI')
