-- IDPROJ entier, IDRAP entier, IDPREC entier -> idor, echouee
-- Those that have failed for a site, and those that answered, which they didn't for the report before.
SELECT DISTINCT idor, true AS echouee FROM "prj[*IDPROJ*]".reqlisting WHERE idr = [*IDRAP*] AND etat = 'ER'
UNION ALL
SELECT DISTINCT I.idor, false FROM "prj[*IDPROJ*]".reqinfo I
WHERE I.idr = [*IDRAP*] AND [*IDPREC*] <> -1 AND (
  I.idor NOT IN (SELECT idor FROM "prj[*IDPROJ*]".reqinfo WHERE idr = [*IDPREC*])
  OR EXISTS (SELECT FROM "prj[*IDPROJ*]".reqlisting R
             WHERE R.idr = [*IDPREC*] AND R.etat = 'ER' AND (R.idor, R.idurl) = (I.idor, I.idurl)))
ORDER BY 2, 1
