-- A run that has done every second request, under the id [*N*]. Its task is paused.
INSERT INTO "prj[*P*]".rapports (id, idprofil, date, etat, prof)
SELECT [*N*], idprofil, [*NOW*], 'E', prof FROM "prj[*P*]".rapports WHERE id = [*R*];
INSERT INTO "prj[*P*]".rapport_mc (idrapport, idmc, nbrzone)
SELECT [*N*], idmc, nbrzone FROM "prj[*P*]".rapport_mc WHERE idrapport = [*R*];
INSERT INTO "prj[*P*]".rapport_or (idrapport, idor, nom)
SELECT [*N*], idor, nom FROM "prj[*P*]".rapport_or WHERE idrapport = [*R*];
INSERT INTO "prj[*P*]".rapport_url (idrapport, idurl) SELECT [*N*], idurl FROM "prj[*P*]".rapport_url WHERE idrapport = [*R*];
INSERT INTO "prj[*P*]".reqlisting (idr, idor, idmc, idurl, prof, type, etat)
SELECT [*N*], idor, idmc, idurl, prof, type, CASE row_number() OVER (ORDER BY idu) % 2 WHEN 1 THEN 'FI' ELSE 'AT' END
FROM "prj[*P*]".reqlisting WHERE idr = [*R*];

CREATE TEMP TABLE ex_faites ON COMMIT DROP AS
SELECT idor, idmc, idurl FROM "prj[*P*]".reqlisting WHERE idr = [*N*] AND etat = 'FI';
INSERT INTO "prj[*P*]".res_pos (idrapport, "position", idor, idmc, idurl, urldet, titre)
SELECT [*N*], R."position", R.idor, R.idmc, R.idurl, R.urldet, R.titre
FROM "prj[*P*]".res_pos R JOIN ex_faites F ON F.idor = R.idor AND F.idmc = R.idmc WHERE R.idrapport = [*R*];
-- The other kinds gather texts, which become ids at the end of a run.
INSERT INTO "prj[*P*]".res_leadtmp (idrapport, "position", idor, idmc, url, urldet)
SELECT [*N*], R."position", R.idor, R.idmc, D.nomdomaine, P.url
FROM "prj[*P*]".res_lead R JOIN ex_faites F ON F.idor = R.idor AND F.idmc = R.idmc
JOIN "prj[*P*]".src_urldom D ON D.id = R.url JOIN "prj[*P*]".src_urldet P ON P.id = R.urldet WHERE R.idrapport = [*R*];
INSERT INTO "prj[*P*]".res_nototmp (idrapport, idor, idurl, url, urldet)
SELECT [*N*], R.idor, R.idurl, D.nomdomaine, P.url
FROM "prj[*P*]".res_noto R JOIN ex_faites F ON F.idor = R.idor AND F.idurl = R.idurl
JOIN "prj[*P*]".src_urldom D ON D.id = R.url JOIN "prj[*P*]".src_urldet P ON P.id = R.urldet WHERE R.idrapport = [*R*];
INSERT INTO "prj[*P*]".res_prestmp (idrapport, idor, idurl, urldet)
SELECT [*N*], R.idor, R.idurl, P.url FROM "prj[*P*]".res_pres R JOIN ex_faites F ON F.idor = R.idor AND F.idurl = R.idurl
JOIN "prj[*P*]".src_pres P ON P.id = R.urldet WHERE R.idrapport = [*R*];
INSERT INTO "prj[*P*]".reqinfo (idr, idor, idurl, nb)
SELECT [*N*], R.idor, R.idurl, R.nb FROM "prj[*P*]".reqinfo R JOIN ex_faites F ON F.idor = R.idor AND F.idurl = R.idurl
WHERE R.idr = [*R*];

UPDATE commun.tache SET idr = [*N*], etape = [*ETAPE*], pause = 'O', datedepart = [*NOW*],
  total = (SELECT count(*) FROM "prj[*P*]".reqlisting WHERE idr = [*N*])
WHERE idpr = [*P*] AND idpro = [*A*];
DROP TABLE ex_faites;
