--
UPDATE commun.filecomplete SET date = localtimestamp WHERE idprojet = -1 AND idprofil = -1
