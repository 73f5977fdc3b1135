-- IDP entier, IDA entier, IDR entier -> typ
SELECT typ::text FROM "prj[*IDP*]".profils WHERE id = [*IDA*] FOR UPDATE
