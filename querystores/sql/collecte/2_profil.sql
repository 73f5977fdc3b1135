-- IDPROJET entier, IDPROFIL entier, IDRAPPORT entier -> vjxactif, profiloption, creation
SELECT coalesce(P.vjxactif, false) AS vjxactif, P.profiloption, to_char(R.date, 'YYYYMMDDHH24MISSUS') AS creation
FROM "prj[*IDPROJET*]".profils P JOIN "prj[*IDPROJET*]".rapports R ON R.id = [*IDRAPPORT*]
WHERE P.id = [*IDPROFIL*]
