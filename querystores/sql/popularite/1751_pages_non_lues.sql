-- IDPROJ entier, RAPPORTS entiers, IDRAP entier, IDPREC entier -> idr, nb
-- The pages that could not be read, though one of these reports has a link on them.
SELECT A.idr, count(*) AS nb FROM "prj[*IDPROJ*]".res_notoanap A
WHERE A.idr IN ([*IDRAP*], [*IDPREC*]) AND A.et = 'E'
  AND EXISTS (SELECT FROM "prj[*IDPROJ*]".res_notoanapd L WHERE L.idr = ANY ([*RAPPORTS*]) AND L.idp = A.idp)
GROUP BY A.idr
