-- IDPROJET entier, IDPROFIL entier, IDRAPPORT entier, NOW date
INSERT INTO commun.livraison (idprojet, idprofil, idrapport, dcrea, prochain)
VALUES ([*IDPROJET*], [*IDPROFIL*], [*IDRAPPORT*], [*NOW*], [*NOW*]) ON CONFLICT DO NOTHING
