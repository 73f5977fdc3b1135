-- NOM texte, VALEUR texte
INSERT INTO commun.parametre (nom, valeur) VALUES ([*NOM*], [*VALEUR*])
ON CONFLICT (nom) DO UPDATE SET valeur = excluded.valeur
