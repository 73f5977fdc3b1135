-- IDP entier, PROFIL entier -> nomdomaineD
-- Those of the analysis come first, then the main one, then those with https.
SELECT commun.clair(nomdomaine, [*CLE*]) AS nomdomaineD FROM "prj[*IDP*]".url
ORDER BY id IN (SELECT idurl FROM "prj[*IDP*]".profil_url WHERE idprofil = [*PROFIL*]) DESC,
         coalesce(propr, false) DESC, commun.clair(nomdomaine, [*CLE*]) LIKE 'https:%' DESC, id
