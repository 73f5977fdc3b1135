-- DATE date -> id, nomD, vjxprg
SELECT P.id, commun.clair(P.nom, [*CLE*]) AS nomD, sum(F.nbreq) AS vjxprg
FROM commun.projet P JOIN commun.filecomplete F ON F.idprojet = P.id AND F.vjxactif AND F.date <= [*DATE*]
GROUP BY P.id, P.nom ORDER BY 2, 1
