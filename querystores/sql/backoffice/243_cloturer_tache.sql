-- IDPROJET entier, IDRAPPORT entier
DELETE FROM commun.tache WHERE idpr = [*IDPROJET*] AND idpro = [*IDRAPPORT*]
