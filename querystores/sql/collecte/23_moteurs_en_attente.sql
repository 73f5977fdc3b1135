-- IDPROJET entier, IDRAPPORT entier -> idor, nb
-- With the number of requests that can be asked at once.
SELECT idor, count(*) FILTER (WHERE etat = 'AT') AS nb FROM "prj[*IDPROJET*]".reqlisting
WHERE idr = [*IDRAPPORT*] AND etat <> 'FI' GROUP BY idor
