-- IDPROJET entier, IDU entier, ETAT texte, VJX entier, VOLUME entier, POSITIONS entiers, IDURLS entiers, URLDETS textes, TITRES textes -> nb
-- A request that is no longer in flight was stopped meanwhile: nothing of it is written. Losing the last ones with the
-- machine does no harm, since they are asked again: no wait for the disk.
SELECT set_config('synchronous_commit', 'off', true);
WITH R AS (
  UPDATE "prj[*IDPROJET*]".reqlisting SET etat = [*ETAT*]::char(2) WHERE idu = [*IDU*] AND etat = 'EC'
  RETURNING idr, idor, idmc, idurl),
avant AS (
  DELETE FROM "prj[*IDPROJET*]".res_pos P USING R WHERE P.idrapport = R.idr AND P.idmc = R.idmc AND P.idor = R.idor),
maintenant AS (
  INSERT INTO "prj[*IDPROJET*]".res_pos (idrapport, "position", idor, idmc, idurl, urldet, titre)
  SELECT R.idr, T.p, R.idor, R.idmc, T.u, T.d, T.t
  FROM R, unnest([*POSITIONS*], [*IDURLS*], [*URLDETS*], [*TITRES*]) AS T (p, u, d, t)),
volume AS (
  UPDATE "prj[*IDPROJET*]".rapport_mc M SET nbrzone = [*VOLUME*] FROM R
  WHERE [*VOLUME*] > -3 AND M.idrapport = R.idr AND M.idmc = R.idmc),
tache AS (
  UPDATE commun.tache T SET nberr = 0, nbvjx = greatest(nbvjx - [*VJX*], 0) FROM R
  WHERE T.idpr = [*IDPROJET*] AND T.idr = R.idr AND [*ETAT*] = 'FI' AND (nberr > 0 OR [*VJX*] > 0))
SELECT count(*) AS nb FROM R
