-- IDPROJET entier, IDPROFIL entier, DATE date
DELETE FROM commun.filecomplete WHERE idprojet = [*IDPROJET*] AND idprofil = [*IDPROFIL*] AND date = [*DATE*]
