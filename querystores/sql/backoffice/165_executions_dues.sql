-- NOW date -> idprojet, idprofil, date
-- One run makes up for all dates of an analysis that went by.
SELECT F.idprojet, F.idprofil, min(F.date) AS date
FROM commun.filecomplete F LEFT JOIN commun.projet P ON P.id = F.idprojet
WHERE F.date BETWEEN '2000-01-01' AND [*NOW*] AND (F.idprojet = -1 OR P.etat = 0)
GROUP BY 1, 2 ORDER BY 3, 1, 2
