-- -> idligne, idprojet, idana, typeana, nomD, nomanaD, variation, dateana, etatmail, lu, erreur
SELECT D.idligne, D.idprojet, D.idana, D.typeana, commun.clair(P.nom, [*CLE*]) AS nomD,
       commun.clair(D.nomana, [*CLE*]) AS nomanaD, D.variation, D.dateana, D.etatmail, D.lu,
       (SELECT erreur FROM commun.livraison L WHERE L.idprojet = D.idprojet AND L.idprofil = D.idana AND L.essais > 0
        ORDER BY L.idrapport DESC LIMIT 1) AS erreur
FROM commun.dernierrapport D LEFT JOIN commun.projet P ON P.id = D.idprojet
ORDER BY D.dateana DESC, D.idligne DESC
