-- IDPROJET entier, IDRAPPORT entier, NOW date, RAISON texte -> etape
UPDATE commun.tache SET etape = CASE WHEN nberr >= 5 THEN 'ST' ELSE 'IN' END, nberr = nberr + 1, derniererr = [*NOW*],
    raison = [*RAISON*]
WHERE idpr = [*IDPROJET*] AND idr = [*IDRAPPORT*] AND etape NOT IN ('AT', 'IN', 'ST', 'FI') AND pause = 'N'
RETURNING etape
