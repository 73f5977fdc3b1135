-- IDPROJET entier, IDRAPPORT entier -> nb
SELECT coalesce(max(nb), 0) AS nb FROM (
  SELECT count(*) AS nb FROM "prj[*IDPROJET*]".reqlisting WHERE idr = [*IDRAPPORT*] GROUP BY idor) R
