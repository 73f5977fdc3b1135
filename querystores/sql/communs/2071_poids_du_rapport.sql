-- IDPROJET entier, IDRAPPORT entier -> fragment {SELECT id, poids FROM (...) M}
-- Where the analysis is weighted by search volumes, those of the report itself: other analyses may have given the
-- keywords theirs, or typed weights. One without a volume has the project's weight.
SELECT M.id, CASE WHEN V.nbrzone >= 0 THEN greatest(V.nbrzone, 1) ELSE M.score END AS poids
FROM "prj[*IDPROJET*]".mc M LEFT JOIN (
  SELECT R.idmc, max(R.nbrzone) AS nbrzone FROM "prj[*IDPROJET*]".rapport_mc R
  WHERE R.idrapport = [*IDRAPPORT*] AND EXISTS (
    SELECT FROM "prj[*IDPROJET*]".rapports A JOIN "prj[*IDPROJET*]".profils P ON P.id = A.idprofil
    WHERE A.id = R.idrapport AND P.ponderationmcauto = 1)
  GROUP BY 1) V ON V.idmc = M.id
