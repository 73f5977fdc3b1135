-- IDPROJET entier, IDPROFIL entier, DEBUT date, INTERVALLE texte, FOIS entier, TYPE texte, NBREQ entier, VJXACTIF booleen
INSERT INTO commun.filecomplete (idprojet, idprofil, date, type, nbreq, vjxactif)
SELECT [*IDPROJET*], [*IDPROFIL*], [*DEBUT*]::timestamp + n * [*INTERVALLE*]::text::interval, [*TYPE*], [*NBREQ*], [*VJXACTIF*]
FROM generate_series(0, [*FOIS*]) AS n;
UPDATE "prj[*IDPROJET*]".profils SET prochain = [*DEBUT*] WHERE id = [*IDPROFIL*]
