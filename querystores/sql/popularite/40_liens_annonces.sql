-- IDPROJ entier, IDRAP entier -> nb, idurl, idor
SELECT nb, idurl, idor FROM "prj[*IDPROJ*]".reqinfo WHERE idr = [*IDRAP*] AND nb >= 0
