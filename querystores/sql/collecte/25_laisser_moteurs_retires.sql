-- IDPROJET entier, IDPROFIL entier, IDRAPPORT entier, IDORS entiers
-- Engines that an update took away had failed in the report before already: as failures in each one they would keep all
-- scores from being compared. The analysis keeps them. If no other is left, they stay.
DELETE FROM "prj[*IDPROJET*]".rapport_or O
USING (SELECT max(id) AS id FROM "prj[*IDPROJET*]".rapports WHERE idprofil = [*IDPROFIL*] AND id < [*IDRAPPORT*]) P
WHERE O.idrapport = [*IDRAPPORT*] AND O.idor <> ALL ([*IDORS*]) AND P.id IS NOT NULL
  AND NOT EXISTS (SELECT FROM "prj[*IDPROJET*]".reqlisting Q WHERE Q.idr = P.id AND Q.idor = O.idor AND Q.etat = 'FI')
  AND EXISTS (SELECT FROM "prj[*IDPROJET*]".rapport_or A WHERE A.idrapport = [*IDRAPPORT*] AND A.idor = ANY ([*IDORS*]))
