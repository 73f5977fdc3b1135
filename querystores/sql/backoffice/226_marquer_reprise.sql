-- NOW date, PRC entier, IDPROJET entier, IDRAPPORT entier
UPDATE commun.tache SET datedepart = [*NOW*], pourcentdepart = [*PRC*] WHERE idpr = [*IDPROJET*] AND idr = [*IDRAPPORT*]
