-- IDPROJET entier, IDRAPPORT entier -> envoismail, suivie
SELECT envoismail, suivie FROM commun.tache WHERE idpr = [*IDPROJET*] AND idr = [*IDRAPPORT*] FOR UPDATE
