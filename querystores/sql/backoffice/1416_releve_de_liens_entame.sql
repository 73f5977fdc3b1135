-- IDPROJET entier, IDRAPPORT entier -> idr
-- An answer of a source, or a linking page that was read. Requests to a source that isn't set up are done without either.
(SELECT idr FROM "prj[*IDPROJET*]".reqinfo WHERE idr = [*IDRAPPORT*] LIMIT 1)
UNION ALL
(SELECT idr FROM "prj[*IDPROJET*]".res_notoanap WHERE idr = [*IDRAPPORT*] AND et = 'F' LIMIT 1)
