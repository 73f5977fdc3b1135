-- -> idprojet, idana, dateana, variation, etatmail, nomanaD, nomD, typeana, erreur
SELECT D.idprojet, D.idana, D.dateana, D.variation, D.etatmail, commun.clair(D.nomana, [*CLE*]) AS nomanaD,
       commun.clair(P.nom, [*CLE*]) AS nomD, D.typeana,
       (SELECT erreur FROM commun.livraison L WHERE L.idprojet = D.idprojet AND L.idprofil = D.idana AND L.essais > 0
        ORDER BY L.idrapport DESC LIMIT 1) AS erreur
FROM commun.dernierrapport D LEFT JOIN commun.projet P ON P.id = D.idprojet
ORDER BY D.dateana DESC, D.idligne DESC LIMIT 50
