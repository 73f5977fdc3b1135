-- IDPROJET entier, IDPROFIL entier
DELETE FROM commun.filecomplete WHERE idprojet = [*IDPROJET*] AND idprofil = [*IDPROFIL*]
