-- IDP entier, IDA entier, PAYS texte, CONDIDOR brut {idor=53}
UPDATE "prj[*IDP*]".profil_or SET pays = [*PAYS*] WHERE idprofil = [*IDA*] AND ([*CONDIDOR*])
