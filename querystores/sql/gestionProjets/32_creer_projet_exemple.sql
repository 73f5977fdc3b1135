-- NOM texte, NOW date
INSERT INTO commun.projet (id, nom, datecreation) VALUES (-10, commun.chiffre([*NOM*], [*CLE*]), [*NOW*])
