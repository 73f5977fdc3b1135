-- IDPROJET entier, IDPROFIL entier, IDRAPPORT entier
DELETE FROM commun.tache WHERE idpr = [*IDPROJET*] AND idpro = [*IDPROFIL*]
