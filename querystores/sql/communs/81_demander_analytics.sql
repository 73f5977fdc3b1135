-- IDPROFIL entier, IDPROJET entier, DATE date
INSERT INTO commun.filecomplete (idprojet, idprofil, date, type) VALUES ([*IDPROJET*], [*IDPROFIL*], [*DATE*], 'GA')
