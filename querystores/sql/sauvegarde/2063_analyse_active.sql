-- IDP entier -> idpro
-- A run of that project, of any project for -1.
SELECT idpro FROM commun.tache
WHERE idpr <> -1 AND [*IDP*] IN (idpr, -1) AND pause = 'N' AND etape NOT IN ('AT', 'IN', 'ST') LIMIT 1
