-- IDPROJET entier, IDPROFIL entier, PRC entier
UPDATE commun.tache SET fait = [*PRC*], total = 100 WHERE idpr = [*IDPROJET*] AND idpro = [*IDPROFIL*]
