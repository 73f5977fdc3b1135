-- IDPROJET entier, IDRAPPORT entier
-- A link on a page that none of the earlier reports on its site could read isn't new. It counts there, too, or it would
-- seem gained, and their figures are made anew; the lock is that of verrouiller_chiffres. Like garder_liens_non_lus, this
-- goes for three reports.
SELECT pg_advisory_xact_lock([*IDPROJET*], -idprofil) FROM "prj[*IDPROJET*]".rapports WHERE id = [*IDRAPPORT*];
SELECT set_config('enable_nestloop', 'off', true);
WITH avant AS MATERIALIZED (
  SELECT U.idurl, U.idrapport AS idr, count(*) OVER (PARTITION BY U.idurl) AS nb
  FROM "prj[*IDPROJET*]".rapport_url U JOIN "prj[*IDPROJET*]".rapports A ON A.id = U.idrapport
  JOIN "prj[*IDPROJET*]".rapports R ON R.idprofil = A.idprofil
  WHERE R.id = [*IDRAPPORT*] AND A.id < R.id AND A.etat = 'F'),
muettes AS MATERIALIZED (
  SELECT V.idurl, P.idp FROM avant V JOIN "prj[*IDPROJET*]".res_notoanap P ON P.idr = V.idr
  WHERE V.nb <= 3 AND P.et = 'E' GROUP BY 1, 2 HAVING count(*) = min(V.nb)),
liens AS (
  INSERT INTO "prj[*IDPROJET*]".res_notoanapd (idr, idp, ids, idsdest, urldestdet, ancre, nofollow, idancreunik)
  SELECT V.idr, L.idp, L.ids, L.idsdest, L.urldestdet, L.ancre, L.nofollow,
         nextval('"prj[*IDPROJET*]".res_notoanapd_idancreunik_seq')
  FROM "prj[*IDPROJET*]".res_notoanapd L JOIN muettes M ON M.idp = L.idp AND M.idurl = L.idsdest
  JOIN avant V ON V.idurl = L.idsdest
  WHERE L.idr = [*IDRAPPORT*] AND NOT EXISTS (
    SELECT FROM "prj[*IDPROJET*]".res_notoanapd D WHERE D.idr = V.idr AND D.idp = L.idp AND D.idsdest = L.idsdest)
  ORDER BY V.idr, L.idu RETURNING idr, idp),
chiffres AS (DELETE FROM "prj[*IDPROJET*]".res_notosynthese WHERE idr IN (SELECT idr FROM liens)),
courbes AS (DELETE FROM "prj[*IDPROJET*]".cache_syntbl WHERE idrapport IN (SELECT idr FROM liens))
UPDATE "prj[*IDPROJET*]".res_notoanap A SET nbl = N.nbl FROM "prj[*IDPROJET*]".res_notoanap N
WHERE N.idr = [*IDRAPPORT*] AND A.idp = N.idp AND (A.idr, A.idp) IN (SELECT idr, idp FROM liens);
SELECT set_config('enable_nestloop', 'on', true)
