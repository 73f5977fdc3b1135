-- IDPROJET entier, IDRAPPORT entier
-- The run asks with credits from here on.
UPDATE commun.tache SET nbvjx = (
  SELECT count(*) FROM "prj[*IDPROJET*]".reqlisting WHERE idr = [*IDRAPPORT*] AND etat <> 'FI')
WHERE idpr = [*IDPROJET*] AND idr = [*IDRAPPORT*]
