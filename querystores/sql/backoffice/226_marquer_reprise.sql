-- NOW date, UTC date, AVANT date, VIDE booleen, PRC entier, IDPROJET entier, IDRAPPORT entier
-- The run goes on. When it holds nothing yet, or has stood still since AVANT and no more than half of it was done, its
-- report gets a new date.
UPDATE commun.tache
SET datedepart = [*NOW*], pourcentdepart = [*PRC*], recolte = false,
    reprise = CASE WHEN [*VIDE*] OR (arret <= [*AVANT*] AND [*PRC*] <= 50) THEN [*UTC*] ELSE reprise END
WHERE idpr = [*IDPROJET*] AND idr = [*IDRAPPORT*] AND pause = 'N' AND etape NOT IN ('AT', 'IN', 'ST', 'FI')
