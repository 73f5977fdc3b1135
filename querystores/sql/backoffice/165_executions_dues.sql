-- NOW date -> idprojet, idprofil, date
SELECT F.idprojet, F.idprofil, F.date
FROM commun.filecomplete F LEFT JOIN commun.projet P ON P.id = F.idprojet
WHERE F.date BETWEEN '2000-01-01' AND [*NOW*] AND (F.idprojet = -1 OR P.etat = 0)
ORDER BY F.date, F.idprojet, F.idprofil
