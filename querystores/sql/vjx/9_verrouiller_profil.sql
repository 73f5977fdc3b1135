-- IDP entier, IDA entier -> id, typ
SELECT id, typ::text FROM "prj[*IDP*]".profils WHERE id = [*IDA*] FOR UPDATE
