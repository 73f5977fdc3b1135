-- IDPROJ entier, IDRAP entier
WITH h AS (DELETE FROM "prj[*IDPROJ*]".cache_syntbl WHERE idrapport = [*IDRAP*])
DELETE FROM "prj[*IDPROJ*]".res_notosynthese WHERE idr = [*IDRAP*]
