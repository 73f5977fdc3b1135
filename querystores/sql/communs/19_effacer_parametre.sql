-- NOM texte
DELETE FROM commun.parametre WHERE nom = [*NOM*]
