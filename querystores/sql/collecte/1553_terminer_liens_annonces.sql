-- IDPROJET entier, IDU entier, NB entier, URLS textes, URLDETS textes -> nb
-- What a source gave for one site. Of a request that is no longer in flight nothing is written.
WITH R AS (
  UPDATE "prj[*IDPROJET*]".reqlisting SET etat = 'FI' WHERE idu = [*IDU*] AND etat = 'EC' RETURNING idr, idor, idurl),
annonce AS (
  INSERT INTO "prj[*IDPROJET*]".reqinfo (idr, idor, idurl, nb) SELECT idr, idor, idurl, [*NB*] FROM R),
pages AS (
  INSERT INTO "prj[*IDPROJET*]".res_nototmp (idrapport, idor, idurl, url, urldet)
  SELECT R.idr, R.idor, R.idurl, T.u, T.d FROM R, unnest([*URLS*], [*URLDETS*]) AS T (u, d)),
tache AS (
  UPDATE commun.tache T SET nberr = 0, recolte = arret IS NOT NULL FROM R
  WHERE T.idpr = [*IDPROJET*] AND T.idr = R.idr AND (nberr > 0 OR (arret IS NOT NULL) <> recolte))
SELECT count(*) AS nb FROM R
