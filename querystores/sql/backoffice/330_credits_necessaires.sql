-- IDPROJET entier, IDPROFIL entier, IDRAPPORT entier -> necessaires
SELECT coalesce((SELECT vjxactif AND typ <> 'NOT' FROM "prj[*IDPROJET*]".profils WHERE id = [*IDPROFIL*]), false) AND EXISTS (
  SELECT 1 FROM "prj[*IDPROJET*]".reqlisting WHERE idr = [*IDRAPPORT*] AND etat <> 'FI') AS necessaires
