-- IDPROJET entier, IDPROFIL entier -> idprofil
SELECT idprofil FROM commun.filecomplete WHERE idprojet = [*IDPROJET*] AND idprofil = [*IDPROFIL*] AND encours
UNION ALL SELECT idpro FROM commun.tache WHERE idpr = [*IDPROJET*] AND idpro = [*IDPROFIL*]
