-- FAIT entier, TOTAL entier
UPDATE commun.tache SET fait = [*FAIT*], total = [*TOTAL*] WHERE idpr = -1 AND idpro = -1
