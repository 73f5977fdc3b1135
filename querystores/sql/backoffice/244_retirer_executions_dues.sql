-- IDPROJET entier, IDPROFIL entier, NOW date
DELETE FROM commun.filecomplete WHERE idprojet = [*IDPROJET*] AND idprofil = [*IDPROFIL*] AND date <= [*NOW*]
