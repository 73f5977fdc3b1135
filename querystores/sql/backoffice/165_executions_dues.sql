-- NOW date -> idprojet, idprofil, date, credits, enfile
-- One run makes up for all dates of an analysis that went by. Whether a run of it is in the queue already.
SELECT F.idprojet, F.idprofil, min(F.date) AS date, bool_or(F.vjxactif) AS credits,
       EXISTS (SELECT FROM commun.tache T WHERE (T.idpr, T.idpro) = (F.idprojet, F.idprofil)) AS enfile
FROM commun.filecomplete F LEFT JOIN commun.projet P ON P.id = F.idprojet
WHERE F.date BETWEEN '2000-01-01' AND [*NOW*] AND (F.idprojet = -1 OR P.etat = 0)
GROUP BY 1, 2 ORDER BY 3, 1, 2
