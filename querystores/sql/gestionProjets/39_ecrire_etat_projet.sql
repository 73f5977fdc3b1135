-- ETAT entier, ID entier
UPDATE commun.projet SET etat = [*ETAT*] WHERE id = [*ID*]
