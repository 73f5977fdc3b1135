-- IDGGA entier, NOM texte -> idcs
INSERT INTO commun.ga_propriete (idgga, nom) VALUES ([*IDGGA*], [*NOM*]) RETURNING idcs
