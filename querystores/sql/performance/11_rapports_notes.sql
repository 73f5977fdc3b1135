-- IDPROJ entier, IDPROFIL entier -> date, id, incomplet, sansreponse
SELECT date, id, EXISTS (SELECT FROM "prj[*IDPROJ*]".reqlisting WHERE idr = R.id AND etat IN ('AT', 'EC', 'ER')) AS incomplet,
       EXISTS (SELECT FROM "prj[*IDPROJ*]".reqlisting WHERE idr = R.id)
         AND NOT EXISTS (SELECT FROM "prj[*IDPROJ*]".reqlisting WHERE idr = R.id AND etat = 'FI') AS sansreponse
FROM "prj[*IDPROJ*]".rapports R WHERE idprofil = [*IDPROFIL*] AND etat = 'F' ORDER BY date, id
