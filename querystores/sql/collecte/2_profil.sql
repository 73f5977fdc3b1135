-- IDPROJET entier, IDPROFIL entier -> vjxactif, profiloption
SELECT coalesce(vjxactif, false) AS vjxactif, profiloption FROM "prj[*IDPROJET*]".profils WHERE id = [*IDPROFIL*]
