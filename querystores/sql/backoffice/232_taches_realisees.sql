-- -> idprojet, idana, dateana, variation, etatmail, nomanaD, nomD, typeana
SELECT D.idprojet, D.idana, D.dateana, D.variation, D.etatmail, commun.clair(D.nomana, [*CLE*]) AS nomanaD,
       commun.clair(P.nom, [*CLE*]) AS nomD, D.typeana
FROM commun.dernierrapport D LEFT JOIN commun.projet P ON P.id = D.idprojet
ORDER BY D.dateana DESC, D.idligne DESC LIMIT 50
