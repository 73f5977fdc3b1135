-- IDPRJ entier, TYPE texte -> idu, nomD, datedernierexport, favoris, idcss
SELECT idu, nom AS nomD, datedernierexport, coalesce(favoris, false) AS favoris, coalesce(idcss, 1) AS idcss
FROM "prj[*IDPRJ*]".exp_model WHERE typemod = [*TYPE*] ORDER BY nom, idu
