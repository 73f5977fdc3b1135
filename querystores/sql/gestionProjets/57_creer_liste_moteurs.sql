-- NOM texte -> id
INSERT INTO commun.orliste (nom) VALUES ([*NOM*]) RETURNING id
