-- -> idligne, idprojet, idana, typeana, nomD, nomanaD, variation, dateana, etatmail, lu
SELECT D.idligne, D.idprojet, D.idana, D.typeana, commun.clair(P.nom, [*CLE*]) AS nomD,
       commun.clair(D.nomana, [*CLE*]) AS nomanaD, D.variation, D.dateana, D.etatmail, D.lu
FROM commun.dernierrapport D LEFT JOIN commun.projet P ON P.id = D.idprojet
ORDER BY D.dateana DESC, D.idligne DESC
