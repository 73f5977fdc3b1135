-- NOW date, IDPROJET entier, IDPROFIL entier, AUTO booleen, ENVOIMAIL booleen, TYPE texte
INSERT INTO commun.tache (idpr, idpro, type, auto, envoismail, dcrea)
VALUES ([*IDPROJET*], [*IDPROFIL*], [*TYPE*], [*AUTO*], [*ENVOIMAIL*], [*NOW*])
ON CONFLICT DO NOTHING
