-- IDP entier, PROFIL entier -> mcD
-- Those of the analysis come first.
SELECT commun.clair(mc, [*CLE*]) AS mcD FROM "prj[*IDP*]".mc
ORDER BY id IN (SELECT idmc FROM "prj[*IDP*]".profil_mc WHERE idprofil = [*PROFIL*]) DESC, id
