-- IDPROJET entier, IDPROFIL entier, NOW date
UPDATE commun.tache SET datedepart = [*NOW*], pourcentdepart = 0, arret = NULL, recolte = false
WHERE idpr = [*IDPROJET*] AND idpro = [*IDPROFIL*]
