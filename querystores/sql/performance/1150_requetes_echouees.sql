-- IDPROJ entier, RAPPORTS entiers -> idr, idor, idmc
SELECT idr, idor, idmc FROM "prj[*IDPROJ*]".reqlisting WHERE idr = ANY ([*RAPPORTS*]) AND etat IN ('AT', 'EC', 'ER')
