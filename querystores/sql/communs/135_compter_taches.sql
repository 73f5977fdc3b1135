-- IDPROJ entier, IDPROFIL entier -> nb
SELECT count(*) AS nb FROM commun.tache WHERE idpr = [*IDPROJ*] AND idpro = [*IDPROFIL*]
