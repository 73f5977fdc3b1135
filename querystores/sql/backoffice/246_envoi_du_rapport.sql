-- IDPROJET entier, IDRAPPORT entier -> envoismail
SELECT envoismail FROM commun.tache WHERE idpr = [*IDPROJET*] AND idr = [*IDRAPPORT*] FOR UPDATE
