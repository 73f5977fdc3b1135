-- IDPROJ entier, IDRAP entier, IDPREC entier
-- Turns the marks round that are wrong: mostly few.
WITH liens AS (
  SELECT ctid AS ligne, CASE idr WHEN [*IDRAP*] THEN gagner ELSE perdu END AS marque,
         [*IDPREC*] <> -1 AND min(idr) OVER egaux = max(idr) OVER egaux AS seul
  FROM "prj[*IDPROJ*]".res_notoanapd WHERE idr IN ([*IDRAP*], [*IDPREC*])
  WINDOW egaux AS (PARTITION BY idp, idsdest, urldestdet COLLATE "C", upper(coalesce(ancre, '')) COLLATE "C"))
UPDATE "prj[*IDPROJ*]".res_notoanapd
SET gagner = CASE idr WHEN [*IDRAP*] THEN gagner IS NOT TRUE ELSE gagner END,
    perdu = CASE idr WHEN [*IDRAP*] THEN perdu ELSE perdu IS NOT TRUE END
WHERE ctid = ANY (ARRAY(SELECT ligne FROM liens WHERE seul <> coalesce(marque, false)))
