-- IDPROJET entier, IDPROFIL entier, IDRAPPORT entier
-- Backlinks cost no query credits.
UPDATE commun.tache SET fait = 0, nbvjx = 0, total = (SELECT count(*) FROM "prj[*IDPROJET*]".reqlisting WHERE idr = [*IDRAPPORT*])
WHERE idpr = [*IDPROJET*] AND idpro = [*IDPROFIL*]
