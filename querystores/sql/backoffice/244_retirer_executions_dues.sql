-- IDPROJET entier, ID entier
DELETE FROM commun.filecomplete WHERE idprojet = [*IDPROJET*] AND idprofil = [*ID*] AND date <= localtimestamp
