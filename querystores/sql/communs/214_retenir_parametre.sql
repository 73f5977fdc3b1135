-- NOM texte -> valeur
SELECT valeur FROM commun.parametre WHERE nom = [*NOM*] FOR UPDATE
