-- TYPE texte -> idu, nomD, datedernierexport, idcss
SELECT idu, nom AS nomD, datedernierexport, idcss FROM commun.exp_model WHERE typemod = [*TYPE*] ORDER BY idu
