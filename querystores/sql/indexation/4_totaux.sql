-- IDPROJ entier, RAPPORTS entiers -> idurl, idrapport, nb
-- Older reports hold the marks that engines add to an address.
SELECT L.idurl, L.idrapport, count(DISTINCT replace(
  CASE WHEN P.url LIKE '%id=%' THEN regexp_replace(P.url, '[?&](srsltid|msockid|ysclid)=[^&#]*$', '') ELSE P.url END,
  'https://', 'http://') COLLATE "C") AS nb
FROM "prj[*IDPROJ*]".res_pres L JOIN "prj[*IDPROJ*]".src_pres P ON P.id = L.urldet
WHERE L.idrapport = ANY ([*RAPPORTS*]) GROUP BY 1, 2
