-- IDPROJET entier, IDRAPPORT entier, AUTO booleen
UPDATE commun.tache SET etape = 'FAVOR', derniererr = NULL, nberr = CASE WHEN [*AUTO*] THEN nberr ELSE 0 END
WHERE idpr = [*IDPROJET*] AND idr = [*IDRAPPORT*] AND etape IN ('IN', 'ST')
