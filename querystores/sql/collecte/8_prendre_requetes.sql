-- IDPROJET entier, IDRAPPORT entier, IDORS entiers, FAMILLES entiers, PLACES entiers -> idu, idor, idmc, idurl, prof, pays, mcD, nomdomaineD
-- As many waiting requests of each family as it has places; they count as in flight from here on.
SELECT set_config('synchronous_commit', 'off', true);
WITH choix AS (
  SELECT idu FROM (
    SELECT Q.idu, F.places, row_number() OVER (PARTITION BY F.famille) AS rang
    FROM unnest([*IDORS*], [*FAMILLES*], [*PLACES*]) AS F (idor, famille, places)
    CROSS JOIN LATERAL (
      SELECT R.idu FROM "prj[*IDPROJET*]".reqlisting R
      WHERE R.idr = [*IDRAPPORT*] AND R.etat = 'AT' AND R.idor = F.idor LIMIT greatest(F.places, 0)) Q) T
  WHERE rang <= places),
prise AS (
  UPDATE "prj[*IDPROJET*]".reqlisting R SET etat = 'EC' FROM choix C WHERE R.idu = C.idu AND R.etat = 'AT'
  RETURNING R.idu, R.idor, R.idmc, R.idurl, R.prof, R.pays)
SELECT P.idu, P.idor, P.idmc, P.idurl, P.prof, P.pays, commun.clair(M.mc, [*CLE*]) AS mcD,
       commun.clair(U.nomdomaine, [*CLE*]) AS nomdomaineD
FROM prise P LEFT JOIN "prj[*IDPROJET*]".mc M ON M.id = P.idmc LEFT JOIN "prj[*IDPROJET*]".url U ON U.id = P.idurl
ORDER BY P.idu
