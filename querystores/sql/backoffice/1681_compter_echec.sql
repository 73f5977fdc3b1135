-- IDA entier, NOW date, ESSAIS entier -> etape
UPDATE commun.tache
SET nberr = nberr + 1, derniererr = [*NOW*], etape = CASE WHEN nberr + 1 >= [*ESSAIS*] THEN 'ST' ELSE 'IN' END
WHERE idpr = -1 AND idpro = [*IDA*] RETURNING etape
