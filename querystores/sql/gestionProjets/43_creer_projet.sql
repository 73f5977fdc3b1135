-- NOW date, NOM texte -> id
INSERT INTO commun.projet (nom, datecreation) VALUES (commun.chiffre([*NOM*], [*CLE*]), [*NOW*]) RETURNING id
