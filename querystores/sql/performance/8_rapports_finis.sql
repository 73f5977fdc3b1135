-- IDPROJ entier, IDPROFIL entier, IDRAPPORT entier, NOM texte -> id, dateh
SELECT id, dateh FROM "prj[*IDPROJ*]".rapports
LEFT JOIN commun.parametredate ON nom = [*NOM*] AND idp = [*IDPROJ*] AND ida = [*IDPROFIL*] AND idr = id
WHERE idprofil = [*IDPROFIL*] AND etat = 'F' ORDER BY id DESC
