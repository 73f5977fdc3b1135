-- IDPROJET entier, IDRAPPORT entier -> mcD, nbrzone
-- Those that a run has read before a stop.
SELECT commun.clair(M.mc, [*CLE*]) AS mcD, R.nbrzone FROM "prj[*IDPROJET*]".rapport_mc R
JOIN "prj[*IDPROJET*]".mc M ON M.id = R.idmc
WHERE R.idrapport = [*IDRAPPORT*] AND R.nbrzone >= 0
  AND R.idmc IN (SELECT idmc FROM "prj[*IDPROJET*]".reqlisting WHERE idr = [*IDRAPPORT*] AND etat = 'FI')
