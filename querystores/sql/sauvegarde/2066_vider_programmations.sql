-- IDP entier
UPDATE "prj[*IDP*]".profils SET programmation = '', prochain = NULL
