-- IDPROJET entier, IDPROFIL entier, DATE date, TYPE texte
INSERT INTO commun.filecomplete (idprojet, idprofil, date, type) VALUES ([*IDPROJET*], [*IDPROFIL*], [*DATE*], [*TYPE*])
