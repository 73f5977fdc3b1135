-- -> idpr, idpro, type, nomD, dcrea
SELECT T.idpr, T.idpro, T.type, commun.clair(P.nom, [*CLE*]) AS nomD, T.dcrea
FROM commun.tache T JOIN commun.projet P ON P.id = T.idpr
WHERE T.etape IN ('IN', 'ST') OR T.pause = 'C' ORDER BY T.dcrea DESC, T.idpr, T.idpro
