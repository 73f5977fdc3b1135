-- IDPROJET entier, IDPROFIL entier -> type, nbreq, vjxactif
SELECT type, nbreq, vjxactif FROM commun.filecomplete WHERE idprojet = [*IDPROJET*] AND idprofil = [*IDPROFIL*] LIMIT 1
