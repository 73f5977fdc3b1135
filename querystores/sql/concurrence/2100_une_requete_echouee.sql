-- IDPROJ entier, RAPPORTS entiers, IDOR entier, IDMC entier, IDGMC entier -> idr
SELECT idr FROM "prj[*IDPROJ*]".reqlisting
WHERE idr = ANY ([*RAPPORTS*]) AND etat IN ('AT', 'EC', 'ER')
  AND ([*IDOR*] < 0 OR idor = [*IDOR*]) AND ([*IDMC*] < 0 OR idmc = [*IDMC*])
  AND ([*IDGMC*] < 0 OR idmc IN (SELECT idmc FROM "prj[*IDPROJ*]".groupemc_detail WHERE idg = [*IDGMC*]))
LIMIT 1
