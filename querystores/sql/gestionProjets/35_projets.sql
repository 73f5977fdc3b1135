-- -> id, nomD, datecreation, dateouverture, datevar, variation, nomprofilvarD, typeprofil, idprofilvar, etat
SELECT id, commun.clair(nom, [*CLE*]) AS nomD, datecreation, dateouverture, datevar, variation,
       commun.clair(nomprofilvar, [*CLE*]) AS nomprofilvarD, typeprofil, idprofilvar, etat
FROM commun.projet ORDER BY 2, 1
