-- IDPROJET entier, IDRAPPORT entier -> id
-- Without the main site, the first one of the report.
SELECT U.id FROM "prj[*IDPROJET*]".rapport_url R JOIN "prj[*IDPROJET*]".url U ON U.id = R.idurl
WHERE R.idrapport = [*IDRAPPORT*] ORDER BY coalesce(U.propr, false) DESC, U.id LIMIT 1
