-- IDPROJET entier, IDU entier, ETAT texte, VJX entier, VOLUME entier, POSITIONS entiers, URLS textes, URLDETS textes -> nb
-- A request that is no longer in flight was stopped meanwhile: nothing of it is written. Losing the last ones with the
-- machine does no harm, since they are asked again: no wait for the disk.
SELECT set_config('synchronous_commit', 'off', true);
WITH R AS (
  UPDATE "prj[*IDPROJET*]".reqlisting SET etat = [*ETAT*]::char(2) WHERE idu = [*IDU*] AND etat = 'EC'
  RETURNING idr, idor, idmc, idurl),
avant AS (
  DELETE FROM "prj[*IDPROJET*]".res_leadtmp L USING R
  WHERE L.idrapport = R.idr AND L.idmc = R.idmc AND L.idor = R.idor),
maintenant AS (
  INSERT INTO "prj[*IDPROJET*]".res_leadtmp (idrapport, "position", idor, idmc, url, urldet)
  SELECT R.idr, T.p, R.idor, R.idmc, T.u, T.d FROM R, unnest([*POSITIONS*], [*URLS*], [*URLDETS*]) AS T (p, u, d)),
volume AS (
  UPDATE "prj[*IDPROJET*]".rapport_mc M SET nbrzone = [*VOLUME*] FROM R
  WHERE [*VOLUME*] > -3 AND M.idrapport = R.idr AND M.idmc = R.idmc),
tache AS (
  UPDATE commun.tache T SET nberr = 0, nbvjx = greatest(nbvjx - [*VJX*], 0) FROM R
  WHERE T.idpr = [*IDPROJET*] AND T.idr = R.idr AND [*ETAT*] = 'FI' AND (nberr > 0 OR [*VJX*] > 0))
SELECT count(*) AS nb FROM R
