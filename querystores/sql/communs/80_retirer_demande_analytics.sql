--
DELETE FROM commun.filecomplete WHERE idprojet = -1 AND idprofil = -1
