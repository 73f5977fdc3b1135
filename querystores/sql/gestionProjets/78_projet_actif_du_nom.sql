-- NOM texte -> id
SELECT id FROM commun.projet WHERE nom = commun.chiffre([*NOM*], [*CLE*]) AND etat = 0
