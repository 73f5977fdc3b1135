-- -> idprojet, idprofil
SELECT idprojet, idprofil FROM commun.filecomplete WHERE idprojet > 0 GROUP BY 1, 2 ORDER BY 1, 2
