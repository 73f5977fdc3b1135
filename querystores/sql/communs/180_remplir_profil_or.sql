-- VALUES entiers, IDP entier, IDA entier
INSERT INTO "prj[*IDP*]".profil_or (idprofil, idor)
SELECT [*IDA*], v FROM unnest([*VALUES*]) WITH ORDINALITY AS l (v, ordre) GROUP BY v ORDER BY min(ordre);
UPDATE "prj[*IDP*]".profils SET ors = (SELECT count(*) FROM "prj[*IDP*]".profil_or WHERE idprofil = [*IDA*])
WHERE id = [*IDA*]
