-- TYPE texte -> idp, idu, nomD, datedernierexport, idcss
SELECT idp, idu, nom AS nomD, datedernierexport, idcss
FROM (SELECT -1 AS idp, idu, nom, datedernierexport, idcss FROM commun.exp_model WHERE typemod = [*TYPE*]
      UNION ALL
      SELECT idp, idu, nom, NULL, idcss FROM commun.exp_favori WHERE typemod = [*TYPE*]) M
ORDER BY idp <> -1, CASE WHEN idp <> -1 THEN nom END, idp, idu
