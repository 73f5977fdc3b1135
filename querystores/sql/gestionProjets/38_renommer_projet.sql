-- NOM texte, ID entier
UPDATE commun.projet SET nom = commun.chiffre([*NOM*], [*CLE*]) WHERE id = [*ID*]
