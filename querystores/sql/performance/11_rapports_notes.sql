-- IDPROJ entier, IDPROFIL entier -> date, id, incomplet
SELECT date, id, EXISTS (SELECT FROM "prj[*IDPROJ*]".reqlisting WHERE idr = R.id AND etat IN ('AT', 'EC', 'ER')) AS incomplet
FROM "prj[*IDPROJ*]".rapports R WHERE idprofil = [*IDPROFIL*] AND etat = 'F' ORDER BY date, id
