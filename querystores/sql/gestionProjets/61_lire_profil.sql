-- IDPROJET entier, ID entier -> typ, profondeur, vjxactif, timer
SELECT typ::text, profondeur, coalesce(vjxactif, false) AS vjxactif,
       coalesce(timer, 0) = 1 AS timer
FROM "prj[*IDPROJET*]".profils WHERE id = [*ID*]
