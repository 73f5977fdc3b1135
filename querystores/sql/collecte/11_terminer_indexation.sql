-- IDPROJET entier, IDUS entiers, ETATS textes, NBS entiers, VJX entier, LIGNES entiers, URLDETS textes -> nb
-- Requests of one report that are over, together: IDUS, ETATS and NBS are one entry for each, LIGNES says whose a
-- result is. A request that is no longer in flight was stopped meanwhile: nothing of it is written. Losing the last ones
-- with the machine does no harm, since they are asked again: no wait for the disk.
SELECT set_config('synchronous_commit', 'off', true);
WITH R AS (
  UPDATE "prj[*IDPROJET*]".reqlisting Q SET etat = F.etat::char(2)
  FROM unnest([*IDUS*], [*ETATS*], [*NBS*]) AS F (idu, etat, nb)
  WHERE Q.idu = F.idu AND Q.idu = ANY([*IDUS*]) AND Q.etat = 'EC'
  RETURNING Q.idu, Q.idr, Q.idor, Q.idmc, Q.idurl, F.etat AS fin, F.nb),
avant AS (
  DELETE FROM "prj[*IDPROJET*]".res_prestmp P USING R
  WHERE P.idrapport = R.idr AND P.idurl = R.idurl AND P.idor = R.idor),
nombre AS (
  DELETE FROM "prj[*IDPROJET*]".reqinfo I USING R WHERE I.idr = R.idr AND I.idurl = R.idurl AND I.idor = R.idor),
maintenant AS (
  INSERT INTO "prj[*IDPROJET*]".res_prestmp (idrapport, idor, idurl, urldet)
  SELECT R.idr, R.idor, R.idurl, T.d FROM unnest([*LIGNES*], [*URLDETS*]) AS T (idu, d) JOIN R ON R.idu = T.idu),
annonce AS (
  INSERT INTO "prj[*IDPROJET*]".reqinfo (idr, idor, idurl, nb)
  SELECT R.idr, R.idor, R.idurl, R.nb FROM R WHERE fin = 'FI'),
tache AS (
  UPDATE commun.tache T SET nberr = 0, recolte = arret IS NOT NULL, nbvjx = greatest(nbvjx - [*VJX*] * N.nb, 0)
  FROM (SELECT idr, count(*) AS nb FROM R WHERE fin = 'FI' GROUP BY idr) N
  WHERE T.idpr = [*IDPROJET*] AND T.idr = N.idr AND (nberr > 0 OR (arret IS NOT NULL) <> recolte OR [*VJX*] > 0))
SELECT count(*) AS nb FROM R
