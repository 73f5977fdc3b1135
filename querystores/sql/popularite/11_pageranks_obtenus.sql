-- IDPROJ entier, IDRAP entier -> obtenus
SELECT EXISTS (SELECT FROM "prj[*IDPROJ*]".res_notoanap WHERE idr = [*IDRAP*] AND pr >= 0) AS obtenus
