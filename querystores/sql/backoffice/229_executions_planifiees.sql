-- -> idprojet, idprofil, DT, nomD, type, total
SELECT F.idprojet, F.idprofil, F.date AS DT, commun.clair(P.nom, [*CLE*]) AS nomD, F.type, F.total
FROM (SELECT *, count(*) OVER () AS total FROM commun.filecomplete ORDER BY date, idprojet, idprofil LIMIT 50) F
LEFT JOIN commun.projet P ON P.id = F.idprojet ORDER BY F.date, F.idprojet, F.idprofil
