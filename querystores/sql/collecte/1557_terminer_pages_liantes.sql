-- IDPROJET entier, IDRAPPORT entier, IDPS entiers, ETATS textes, NBLS entiers, LIGNES entiers, SITES entiers, URLS textes, ANCRES textes, NOFOLLOWS entiers -> nb
-- Pages that are over, with their links: IDPS, ETATS and NBLS are one entry for each, LIGNES says whose a link is.
-- They wait for the disk: nobody would read them again if a crash of the database took them back.
WITH P AS (
  UPDATE "prj[*IDPROJET*]".res_notoanap A SET et = F.et, nbl = CASE WHEN F.et = 'F' THEN F.nbl END
  FROM unnest([*IDPS*], [*ETATS*], [*NBLS*]) AS F (idp, et, nbl)
  WHERE A.idr = [*IDRAPPORT*] AND A.idp = F.idp AND A.idp = ANY ([*IDPS*]) AND A.et = 'N'
  RETURNING A.idr, A.idp, A.ids, A.et),
liens AS (
  INSERT INTO "prj[*IDPROJET*]".res_notoanapd (idr, idp, ids, idsdest, urldestdet, ancre, nofollow, idancreunik)
  SELECT P.idr, P.idp, P.ids, L.site, L.url, L.ancre, L.nofollow = 1, nextval('"prj[*IDPROJET*]".res_notoanapd_idancreunik_seq')
  FROM unnest([*LIGNES*], [*SITES*], [*URLS*], [*ANCRES*], [*NOFOLLOWS*]) AS L (idp, site, url, ancre, nofollow)
  JOIN P ON P.idp = L.idp),
tache AS (
  UPDATE commun.tache SET nberr = 0, recolte = arret IS NOT NULL
  WHERE idpr = [*IDPROJET*] AND idr = [*IDRAPPORT*] AND (nberr > 0 OR (arret IS NOT NULL) <> recolte)
    AND EXISTS (SELECT FROM P WHERE et = 'F'))
SELECT count(*) AS nb FROM P
