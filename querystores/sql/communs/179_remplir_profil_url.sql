-- VALUES entiers, IDP entier, IDA entier
INSERT INTO "prj[*IDP*]".profil_url (idprofil, idurl)
SELECT [*IDA*], v FROM unnest([*VALUES*]) WITH ORDINALITY AS l (v, ordre) GROUP BY v ORDER BY min(ordre)
