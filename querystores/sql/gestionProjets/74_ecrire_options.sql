-- IDP entier, IDA entier, OPTION texte
UPDATE "prj[*IDP*]".profils SET profiloption = [*OPTION*] WHERE id = [*IDA*]
