-- IDP entier -> idpro
SELECT idpro FROM commun.tache WHERE idpr = [*IDP*]
