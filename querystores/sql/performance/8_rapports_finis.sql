-- IDPROJ entier, IDPROFIL entier, IDRAPPORT entier, NOM texte -> id, dateh
-- The newest first: all, or that one and the one before it.
SELECT id, dateh FROM "prj[*IDPROJ*]".rapports
LEFT JOIN commun.parametredate ON nom = [*NOM*] AND idp = [*IDPROJ*] AND ida = [*IDPROFIL*] AND idr = id
WHERE idprofil = [*IDPROFIL*] AND etat = 'F' AND ([*IDRAPPORT*] = -1 OR id <= [*IDRAPPORT*])
ORDER BY id DESC LIMIT CASE WHEN [*IDRAPPORT*] <> -1 THEN 2 END
