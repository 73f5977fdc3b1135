-- IDPROJET entier, IDU entier, ETAT texte, VJX entier, NB entier, URLDETS textes -> nb
-- A request that is no longer in flight was stopped meanwhile: nothing of it is written. Losing the last ones with the
-- machine does no harm, since they are asked again: no wait for the disk.
SELECT set_config('synchronous_commit', 'off', true);
WITH R AS (
  UPDATE "prj[*IDPROJET*]".reqlisting SET etat = [*ETAT*]::char(2) WHERE idu = [*IDU*] AND etat = 'EC'
  RETURNING idr, idor, idmc, idurl),
avant AS (
  DELETE FROM "prj[*IDPROJET*]".res_prestmp P USING R
  WHERE P.idrapport = R.idr AND P.idurl = R.idurl AND P.idor = R.idor),
nombre AS (
  DELETE FROM "prj[*IDPROJET*]".reqinfo I USING R WHERE I.idr = R.idr AND I.idurl = R.idurl AND I.idor = R.idor),
maintenant AS (
  INSERT INTO "prj[*IDPROJET*]".res_prestmp (idrapport, idor, idurl, urldet)
  SELECT R.idr, R.idor, R.idurl, T.d FROM R, unnest([*URLDETS*]) AS T (d)),
annonce AS (
  INSERT INTO "prj[*IDPROJET*]".reqinfo (idr, idor, idurl, nb)
  SELECT R.idr, R.idor, R.idurl, [*NB*] FROM R WHERE [*ETAT*] = 'FI'),
tache AS (
  UPDATE commun.tache T SET nberr = 0, nbvjx = greatest(nbvjx - [*VJX*], 0) FROM R
  WHERE T.idpr = [*IDPROJET*] AND T.idr = R.idr AND [*ETAT*] = 'FI' AND (nberr > 0 OR [*VJX*] > 0))
SELECT count(*) AS nb FROM R
