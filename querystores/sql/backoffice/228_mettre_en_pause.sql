-- IDPROJET entier, IDPROFIL entier, IDRAPPORT entier, PAUSE texte, UTC date
UPDATE commun.tache
SET pause = [*PAUSE*], arret = CASE WHEN recolte OR arret IS NULL THEN [*UTC*] ELSE arret END, recolte = false
WHERE idpr = [*IDPROJET*] AND idpro = [*IDPROFIL*] AND idr = [*IDRAPPORT*] AND pause = 'N'
