-- IDPROJET entier, IDRAPPORT entier, IDU entier, ETAT texte, VJX entier, VOLUME entier, POSITIONS entiers, URLS textes, URLDETS textes
-- A request that is no longer in flight was stopped meanwhile: nothing of it is written.
SELECT 1 FROM "prj[*IDPROJET*]".reqlisting WHERE idu = [*IDU*] FOR UPDATE;
DELETE FROM "prj[*IDPROJET*]".res_leadtmp L USING "prj[*IDPROJET*]".reqlisting R
WHERE R.idu = [*IDU*] AND R.etat = 'EC' AND L.idrapport = R.idr AND L.idmc = R.idmc AND L.idor = R.idor;
INSERT INTO "prj[*IDPROJET*]".res_leadtmp (idrapport, "position", idor, idmc, url, urldet)
SELECT R.idr, T.p, R.idor, R.idmc, T.u, T.d
FROM "prj[*IDPROJET*]".reqlisting R, unnest([*POSITIONS*], [*URLS*], [*URLDETS*]) AS T (p, u, d)
WHERE R.idu = [*IDU*] AND R.etat = 'EC';
UPDATE "prj[*IDPROJET*]".rapport_mc M SET nbrzone = [*VOLUME*] FROM "prj[*IDPROJET*]".reqlisting R
WHERE [*VOLUME*] > -3 AND R.idu = [*IDU*] AND R.etat = 'EC' AND M.idrapport = R.idr AND M.idmc = R.idmc;
UPDATE commun.tache SET nberr = 0, nbvjx = greatest(nbvjx - [*VJX*], 0)
WHERE idpr = [*IDPROJET*] AND idr = [*IDRAPPORT*] AND [*ETAT*] = 'FI' AND (nberr > 0 OR [*VJX*] > 0);
UPDATE "prj[*IDPROJET*]".reqlisting SET etat = [*ETAT*]::char(2) WHERE idu = [*IDU*] AND etat = 'EC'
