-- IDPROJET entier, IDRAPPORT entier, IDU entier, ETAT texte, VJX entier, NB entier, URLDETS textes
-- A request that is no longer in flight was stopped meanwhile: nothing of it is written.
SELECT 1 FROM "prj[*IDPROJET*]".reqlisting WHERE idu = [*IDU*] FOR UPDATE;
DELETE FROM "prj[*IDPROJET*]".res_prestmp P USING "prj[*IDPROJET*]".reqlisting R
WHERE R.idu = [*IDU*] AND R.etat = 'EC' AND P.idrapport = R.idr AND P.idurl = R.idurl AND P.idor = R.idor;
DELETE FROM "prj[*IDPROJET*]".reqinfo I USING "prj[*IDPROJET*]".reqlisting R
WHERE R.idu = [*IDU*] AND R.etat = 'EC' AND I.idr = R.idr AND I.idurl = R.idurl AND I.idor = R.idor;
INSERT INTO "prj[*IDPROJET*]".res_prestmp (idrapport, idor, idurl, urldet)
SELECT R.idr, R.idor, R.idurl, T.d FROM "prj[*IDPROJET*]".reqlisting R, unnest([*URLDETS*]) AS T (d)
WHERE R.idu = [*IDU*] AND R.etat = 'EC';
INSERT INTO "prj[*IDPROJET*]".reqinfo (idr, idor, idurl, nb)
SELECT R.idr, R.idor, R.idurl, [*NB*] FROM "prj[*IDPROJET*]".reqlisting R
WHERE R.idu = [*IDU*] AND R.etat = 'EC' AND [*ETAT*] = 'FI';
UPDATE commun.tache SET nberr = 0, nbvjx = greatest(nbvjx - [*VJX*], 0)
WHERE idpr = [*IDPROJET*] AND idr = [*IDRAPPORT*] AND [*ETAT*] = 'FI' AND (nberr > 0 OR [*VJX*] > 0);
UPDATE "prj[*IDPROJET*]".reqlisting SET etat = [*ETAT*]::char(2) WHERE idu = [*IDU*] AND etat = 'EC'
