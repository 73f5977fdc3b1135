-- IDPROFIL entier -> date
SELECT date FROM commun.filecomplete WHERE idprojet = -1 AND idprofil = [*IDPROFIL*]
