-- IDPROJ entier, IDRAP entier -> ids, pr
SELECT ids, coalesce(pr, -2) AS pr FROM "prj[*IDPROJ*]".res_notoprsite WHERE idr = [*IDRAP*]
