-- INDICE entier, CHAINE texte, VALEUR octets
INSERT INTO commun.exp_cssimage (idcss, nom, image) VALUES ([*INDICE*], [*CHAINE*], [*VALEUR*])
ON CONFLICT (idcss, nom) DO UPDATE SET image = excluded.image
