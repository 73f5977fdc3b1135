-- IDPROJ entier, IDPROFIL entier
INSERT INTO "prj[*IDPROJ*]".src_urldom (nomdomaine)
SELECT lower(rtrim(commun.clair(nomdomaine, [*CLE*]), './')) FROM "prj[*IDPROJ*]".url ORDER BY id
ON CONFLICT DO NOTHING
