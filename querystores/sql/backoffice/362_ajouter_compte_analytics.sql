-- IDGG entier, NOM texte -> idgga
INSERT INTO commun.ga_compteana (idgg, nom) VALUES ([*IDGG*], [*NOM*]) RETURNING idgga
