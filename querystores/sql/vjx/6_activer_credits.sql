-- IDP entier, IDA entier, VJXACTIF booleen
UPDATE "prj[*IDP*]".profils SET vjxactif = [*VJXACTIF*] WHERE id = [*IDA*];
UPDATE commun.filecomplete SET vjxactif = [*VJXACTIF*] WHERE idprojet = [*IDP*] AND idprofil = [*IDA*]
