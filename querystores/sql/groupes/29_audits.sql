-- IDP entier -> id
SELECT id FROM "prj[*IDP*]".profils WHERE typ = 'ANS' ORDER BY id
