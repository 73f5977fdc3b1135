-- IDPROJET entier, ID entier -> typ, profondeur, vjxactif
SELECT typ::text, profondeur, coalesce(vjxactif, false) AS vjxactif FROM "prj[*IDPROJET*]".profils WHERE id = [*ID*]
