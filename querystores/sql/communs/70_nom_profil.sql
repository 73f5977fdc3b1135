-- IDPROJ entier, IDPROFIL entier -> nom
SELECT commun.clair(nom, [*CLE*]) AS nom FROM "prj[*IDPROJ*]".profils WHERE id = [*IDPROFIL*]
